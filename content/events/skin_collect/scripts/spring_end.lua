endFeastWeather "flower"
