feastWeather "flower"
