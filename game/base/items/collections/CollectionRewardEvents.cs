namespace Vantor.Events;

public record OnReceivedCollectionReward(CollectionSaveData collectionReceiveReward) : GameEvent;

/// <summary>The player has taken all that a completed collection gave.</summary>
public record OnCollectionRewardClosed(string collectionId) : GameEvent;
