namespace Vantor.Tutorial.Requirements;

/// <summary>The player is on his way into an auction that has this help, and his level has opened it.</summary>
public class WaitRequirementNewHelp : WaitRequirementPowerUp
{
    static RuntimeGameplayData Gameplay => Containers.Get<RuntimeGameplayScriptable>().Data;

    protected override bool CheckRequirementIsComplete() => base.CheckRequirementIsComplete()
        && Gameplay.selectedAuction is { sneakPeek: false } auction && auction.gameplayType.PowerUpIds.Contains(powerUpId) && World.Current.Scenes.Find<GameplayController>() is null;
}
