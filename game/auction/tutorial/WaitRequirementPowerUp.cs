namespace Vantor.Tutorial.Requirements;

/// <summary>The player may use a help.</summary>
public class WaitRequirementPowerUp : WaitRequirementsBase
{
    PowerUpConfig? help;

    public string powerUpId = "";

    public override void Initialize(WaitRequirements requirements) => help = Containers.Get<SettingsPowerUpScriptable>().Data.GetConfigForPowerUp(powerUpId);

    protected override bool CheckRequirementIsComplete() => help is { enabled: true } && Player.playerStatus.level >= help.unlockLevel;
}
