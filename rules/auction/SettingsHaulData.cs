namespace Vantor.SettingsData;

/// <summary>Settings for items that don't fit on the car, and for the offers that give the car more space.</summary>
public class SettingsHaulData : BaseData
{
    /// <summary>The bonus on the value of the items if the player sells them without watching an ad or paying. 0 pays exactly their value.</summary>
    public float normalProfit;
    public float adProfit;
    public float hcProfit;
    public int hcPrice;
    public bool showCarBucketOffer;
    public string carBucketGameProductId = "";
    public int carBucketSlots;
    public bool showTimeBasedCarBucketOffer;
    public string timedCarBucketGameProductId = "";
    public int timedCarBucketDurationInMinutes;
    public int timedCarBucketSlots;
    public bool showCarBucketRentAdsOffer;
    public int rentBucketUses;
    public string rentBucketAdLocation = "";
    public int rentBucketSlots;
    public bool showMonsterTruckOffer;
    public string monsterTruckOfferGameProductId = "";
    public string monsterTruckOfferCarId = "";
}
