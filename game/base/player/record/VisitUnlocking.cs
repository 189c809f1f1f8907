namespace Vantor.RuntimeData;

public static class VisitUnlocking
{
    extension(VisitCityData visit)
    {
        /// <summary>Returns whether the player's level is high enough to visit other cities.</summary>
        public bool IsFeatureUnlocked() => Containers.Get<RuntimePlayerStatusScriptable>().Data.level >= Containers.Get<SettingsVisitCityScriptable>().Data.unlockLevel;
    }
}
