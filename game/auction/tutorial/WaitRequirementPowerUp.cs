namespace Vantor.Tutorial.Requirements;

/// <summary>The requirement that the player's level allows a certain power-up.</summary>
public class WaitRequirementPowerUp : WaitRequirementsBase
{
    PowerUpConfig? help;

    public string powerUpId = "";

    public override void Initialize(WaitRequirements requirements) =>
        help = DataContainers.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(powerUpId);

    protected override bool CheckRequirementIsComplete() => help is { enabled: true } && Player.playerStatus.level >= help.unlockLevel;
}
