namespace Vantor.SettingsData;

/// <summary>What the store offers when a power-up is missing, and unasked before an auction.</summary>
public class PowerUpOffersData : BaseData
{
    /// <summary>By the power-up's id.</summary>
    public List<PowerUpOfferData> singleOffers = [];

    /// <summary>By the name of the way an auction is played.</summary>
    public List<PowerUpBundleOfferData> bundles = [];
    public PowerUpOfferCooldownData bundleCooldown = new();

    public PowerUpOfferData? GetOfferForPowerUp(string powerUpId) => singleOffers.Find(offer => offer.id == powerUpId);

    /// <summary>None for the kinds of auctions that have no bundle.</summary>
    public PowerUpBundleOfferData? GetOfferForGameplay(GameplayType type) =>
        bundles.Find(bundle => bundle.id == (type == GameplayType.SPECIAL ? GameplayType.CLASSIC : type).ToString());
}

public class PowerUpOfferData
{
    public string id = "";
    public string gameProductId = "";
}

public class PowerUpBundleOfferData : PowerUpOfferData
{
    /// <summary>It is offered to who owns no more than this of one of them.</summary>
    public List<PowerUpOfferMaxData> maxPowerUps = [];
}

public class PowerUpOfferMaxData
{
    /// <summary>The power-up's currency.</summary>
    public string id = "";
    public int amount;
}

/// <summary>The time and the number of auctions between two offers.</summary>
public class PowerUpOfferCooldownData
{
    public float minutes;
    public int auctions;
}
