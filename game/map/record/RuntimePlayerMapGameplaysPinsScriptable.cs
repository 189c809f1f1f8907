namespace Vantor.RuntimeData;

/// <summary>Holds the pins of the map and saves their state on this device.</summary>
[SavedOnDevice("mapGameplayPinsData")]
public class RuntimePlayerMapGameplaysPinsScriptable : RuntimeScriptable<PlayerMapLocalGameplayPinsData>;

/// <summary>A collection that the player has begun, with its progress.</summary>
public sealed record MapCollectionsUnlocked(CollectionData collectionData, CollectionSaveData collectionSaveData);
