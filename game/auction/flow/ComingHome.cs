namespace Vantor;

/// <summary>Nothing opens by itself until the player has seen all that he brings home.</summary>
sealed class ComingHome : IQueuePause
{
    public bool IsOn => Containers.Get<RuntimeGameplayScriptable>().Data.isLeavingAuction || RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
}
