namespace Vantor.RuntimeData;

public static class VisitUnlocking
{
    extension(VisitCityData visit)
    {
        /// <summary>The player has come far enough to visit others.</summary>
        public bool IsFeatureUnlocked() => Containers.Get<RuntimePlayerStatusScriptable>().Data.level >= Containers.Get<SettingsVisitCityScriptable>().Data.unlockLevel;
    }
}
