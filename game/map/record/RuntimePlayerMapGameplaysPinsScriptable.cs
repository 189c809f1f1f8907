namespace Vantor.RuntimeData;

/// <summary>Saves the state of the map on this device.</summary>
[SavedOnDevice("mapGameplayPinsData")]
public class RuntimePlayerMapGameplaysPinsScriptable : RuntimeScriptable<PlayerMapLocalGameplayPinsData>;

/// <summary>A collection that the player has begun, with its progress.</summary>
public sealed record MapCollectionsUnlocked(CollectionData collectionData, CollectionSaveData collectionSaveData);
