endFeastWeather "fog"
