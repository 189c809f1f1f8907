namespace Vantor;

/// <summary>Lets <see cref="PlayerPrefs"/> store flags and objects too.</summary>
public static class PlayerPrefsExtensions
{
    extension(PlayerPrefs)
    {
        public static bool GetBool(string key, bool defaultValue = false) => PlayerPrefs.GetInt(key, defaultValue ? 1 : 0) == 1;

        public static void SetBool(string key, bool value) => PlayerPrefs.SetInt(key, value ? 1 : 0);

        /// <summary>Returns the object stored under a key, or the default if there is none or it can't be read.</summary>
        public static T GetObject<T>(string key, T defaultValue)
        {
            var json = PlayerPrefs.GetString(key);
            if (string.IsNullOrEmpty(json))
                return defaultValue;

            try
            {
                return GameJson.Deserialize<T>(json) ?? defaultValue;
            }
            catch (JsonException failure)
            {
                Log.Exception(failure, $"preference {key}");
                return defaultValue;
            }
        }

        public static void SetObject<T>(string key, T value) => PlayerPrefs.SetString(key, GameJson.Serialize(value));
    }
}
