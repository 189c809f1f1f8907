namespace Vantor;

/// <summary>Nothing opens by itself from the door of an auction until the player has seen all that he brings home.</summary>
sealed class ComingHome : IQueuePause
{
    static RuntimeGameplayData Gameplay => Containers.Get<RuntimeGameplayScriptable>().Data;

    public bool IsOn => Gameplay.hasEntered || Gameplay.isLeavingAuction;
}
