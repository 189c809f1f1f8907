namespace Vantor;

/// <summary>Keeps popups from opening by themselves, from the entry into an auction until the player is back in the city and has seen the new items.</summary>
sealed class ComingHome : IQueuePause
{
    static RuntimeGameplayData Gameplay => Containers.Get<RuntimeGameplayScriptable>().Data;

    public bool IsOn => Gameplay.hasEntered || Gameplay.isLeavingAuction;
}
