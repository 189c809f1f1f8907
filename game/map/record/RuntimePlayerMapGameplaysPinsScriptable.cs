namespace Vantor.RuntimeData;

/// <summary>Holds what this device remembers of the map.</summary>
[SavedOnDevice("mapGameplayPinsData")]
public class RuntimePlayerMapGameplaysPinsScriptable : RuntimeScriptable<PlayerMapLocalGameplayPinsData>;

/// <summary>A collection of which the player has found something, and how far he is with it.</summary>
public sealed record MapCollectionsUnlocked(CollectionData collectionData, CollectionSaveData collectionSaveData);
