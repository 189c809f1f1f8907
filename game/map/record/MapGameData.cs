namespace Vantor;

public static class MapGameData
{
    extension(GameData)
    {
        /// <summary>The pins of the map and their state.</summary>
        public static PlayerMapLocalGameplayPinsData MapPins => GameData.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
    }
}
