namespace Vantor;

/// <summary>Adds names to <see cref="GameData"/> for what the player has collected.</summary>
public static class CollectionGameData
{
    extension(GameData)
    {
        /// <summary>The collections of the player whose city is shown.</summary>
        public static RuntimeCollectionScriptableData Collections => GameData.Get<RuntimeCollectionsScriptable>().CurrentData;

        /// <summary>The kinds of items that the player has discovered.</summary>
        public static RuntimeCatalogScriptableData Catalog => GameData.Get<RuntimeCatalogScriptable>().Data;
    }
}
