namespace Vantor;

public static class PowerUpGameData
{
    extension(GameData)
    {
        /// <summary>The prices, levels and effects of all power-ups.</summary>
        public static PowerUpConfigs PowerUpSettings => GameData.Get<SettingsPowerUpScriptable>().Data;
    }
}
