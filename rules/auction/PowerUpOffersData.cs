namespace Vantor.SettingsData;

/// <summary>The store offers for power-ups. They are shown when the player has run out of a power-up, or automatically before an auction.</summary>
public class PowerUpOffersData : BaseData
{
    /// <summary>Offers for a single power-up. Their id is the power-up's id.</summary>
    public List<PowerUpOfferData> singleOffers = [];

    /// <summary>Offers for several power-ups together. The id of each offer is the name of a <see cref="GameplayType" />.</summary>
    public List<PowerUpBundleOfferData> bundles = [];
    public PowerUpOfferCooldownData bundleCooldown = new();

    public PowerUpOfferData? GetOfferForPowerUp(string powerUpId) => singleOffers.Find(offer => offer.id == powerUpId);

    /// <summary>Returns the offer for all power-ups of this kind of auction, or null if there is none.</summary>
    public PowerUpBundleOfferData? GetOfferForGameplay(GameplayType type)
    {
        // special auctions have the same power-ups as classic ones, and share their offer
        var offerType = type == GameplayType.SPECIAL ? GameplayType.CLASSIC : type;
        return bundles.Find(bundle => bundle.id == offerType.ToString());
    }
}

public class PowerUpOfferData
{
    public string id = "";
    public string gameProductId = "";
}

public class PowerUpBundleOfferData : PowerUpOfferData
{
    /// <summary>This offer appears when the player runs low on at least one power-up.
    /// For each power-up, the list contains the highest amount that counts as low.</summary>
    public List<PowerUpOfferMaxData> maxPowerUps = [];
}

public class PowerUpOfferMaxData
{
    /// <summary>The id of the power-up, such as "POWER_UP_KICK". The player's wallet counts it under this name, like a currency.</summary>
    public string id = "";
    public int amount;
}

/// <summary>The minimum time and number of auctions between two automatic offers of power-ups.</summary>
public class PowerUpOfferCooldownData
{
    public float minutes;
    public int auctions;
}
