namespace Vantor.RuntimeData;

/// <summary>A player's haul cars.</summary>
[PlayerRecord("PlayerHaulShopData")]
public class PlayerHaulShopData : BaseData
{
    /// <summary>The car that is selected.</summary>
    public string defaultHaulCar = "";
    public bool boughtCarBucket;

    /// <summary>Uses left of a bucket rented by an ad.</summary>
    public int rentalCarBucketUses;

    /// <summary>The end of a bucket rented for a time.</summary>
    public DateTime? timedCarBucketEndTime;
    public List<CarData> ownedHaulCars = [];

    /// <summary>When the auction was created whose haul is being shown.</summary>
    [JsonIgnore] public DateTime? currentAuctionCreatedAt;
}
