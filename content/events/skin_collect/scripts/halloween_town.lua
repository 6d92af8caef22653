feastWeather "fog"
