endFeastWeather "snow"
