namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player's level allows a certain power-up.</summary>
public class WaitRequirementPowerUp : WaitRequirementsBase
{
    PowerUpConfig? powerUpConfig;

    public string powerUpId = "";

    public override void Initialize(WaitRequirements requirements) =>
        powerUpConfig = GameData.PowerUpSettings.GetConfigForPowerUp(powerUpId);

    protected override bool CheckRequirementIsComplete() =>
        powerUpConfig is { enabled: true } && GameData.PlayerStatus.level >= powerUpConfig.unlockLevel;
}
