namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player's level allows a certain power-up, and the player is entering an auction in which it can be used.</summary>
public class WaitRequirementNewPowerUp : WaitRequirementPowerUp
{
    protected override bool CheckRequirementIsComplete() => base.CheckRequirementIsComplete()
        && GameData.Gameplay.selectedAuction is { sneakPeek: false } auction
        && auction.gameplayType.AvailablePowerUpIds.Contains(powerUpId) && World.Current.Scenes.Find<GameplayController>() is null;
}
