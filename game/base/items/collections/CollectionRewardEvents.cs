namespace Vantor.Events;

public record OnReceivedCollectionReward(CollectionSaveData collectionReceiveReward) : GameEvent;

/// <summary>Sent when the player has collected all rewards of a completed collection.</summary>
public record OnAllCollectionRewardsCollected(string collectionId) : GameEvent;
