namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player's level allows a certain power-up, and the player is entering an auction in which it can be used.</summary>
public class WaitRequirementNewPowerUp : WaitRequirementPowerUp
{
    protected override bool CheckRequirementIsComplete()
    {
        var isUnlocked = base.CheckRequirementIsComplete();
        if (!isUnlocked)
            return false;

        // an auction with a sneak peek also offers power-ups, but doesn't introduce any
        var auction = GameData.Gameplay.selectedAuction;
        var isIntroducedHere = !auction.sneakPeek && auction.gameplayType.AvailablePowerUpIds.Contains(powerUpId);
        if (!isIntroducedHere)
            return false;

        // the tutorial must begin before the auction is built, because power-ups only check at that moment whether their tutorial is running
        var isTooLate = World.Current.Scenes.Find<GameplayController>() is not null;
        return !isTooLate;
    }
}
