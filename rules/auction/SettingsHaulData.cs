namespace Vantor.SettingsData;

/// <summary>What happens to items that don't fit the car, and the offers of more room.</summary>
public class SettingsHaulData : BaseData
{
    /// <summary>What a sale gives beyond the items' value: 0 gives just that.</summary>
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
