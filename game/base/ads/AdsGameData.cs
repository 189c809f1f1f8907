namespace Vantor;

public static class AdsGameData
{
    extension(GameData)
    {
        /// <summary>Which ads the player can watch now.</summary>
        public static AdsStateData AdsState => GameData.Get<RuntimeAdsStateScriptable>().Data;
    }
}
