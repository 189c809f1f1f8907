namespace Vantor.RuntimeData;

public static class CityVisitUnlockExtensions
{
    extension(VisitCityData visit)
    {
        /// <summary>Returns whether the player's level is high enough to visit other cities.</summary>
        public bool IsFeatureUnlocked() =>
            GameData.PlayerStatus.level >= GameData.Get<SettingsVisitCityScriptable>().Data.unlockLevel;
    }
}
