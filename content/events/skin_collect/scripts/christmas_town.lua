feastWeather "snow"
