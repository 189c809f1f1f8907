namespace Vantor;

public class ExpellerBootPowerUp : KickPowerUp
{
    public override string PowerUpType => "expellerBoot";

    public override PowerUpKick GetConfig() => Configs.expellerBoot;
}
