namespace Vantor;

public class SCOfferBig5PowerUp : SCOfferPowerUp
{
    public override string PowerUpType => "scOfferBig5";

    public override PowerUpSCOffer GetConfig() => Configs.scOfferBig5;
}
