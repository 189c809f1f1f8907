namespace Vantor;

public static class PreloadGameData
{
    extension(GameData)
    {
        /// <summary>The server data that the game loads in advance, and whether it has arrived.</summary>
        public static RuntimePreloadScriptableData PreloadState => GameData.Get<RuntimePreloadScriptable>().Data;

        /// <summary>Returns a building of this type in the player's own city, or null. Ignores buildings that are damaged or not finished yet.</summary>
        public static BuildingSaveData? FindFinishedBuilding(BuildingType type) => RuntimePreloadScriptableData.CheckHasBuilding(type);
    }
}
