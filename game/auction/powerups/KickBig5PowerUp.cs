namespace Vantor;

public class KickBig5PowerUp : KickPowerUp
{
    public override string PowerUpType => "kickBig5";

    public override PowerUpKick GetConfig() => Configs.kickBig5;

    public override bool IsEnabled() => GetConfig().enabled;
}
