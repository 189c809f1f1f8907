namespace Vantor.RuntimeData;

/// <summary>A buyer's offer for an item in the pawnshop. While the item has no buyer yet, this object says when one will come.</summary>
public class PawnshopOfferData
{
    /// <summary>The id of the offer. It is empty while the player waits for a buyer.</summary>
    public string offerId = "";

    /// <summary>The amount of soft currency (coins) that the buyer offers.</summary>
    public int? value;

    /// <summary>By which fraction the offer is above the item's price. For example, 0.25 means 25 % more, and a negative number means less.</summary>
    public float priceDiff;

    /// <summary>The index of the buyer in the pawnshop's list of characters.</summary>
    public int character;

    /// <summary>The time when the buyer's offer ends. If there is no buyer yet, this is the time when one comes.</summary>
    public DateTime? endTime;

    /// <summary>How many minutes of waiting one watched ad saves.</summary>
    public float adHurryReductionTime;

    /// <summary>True if a buyer has made an offer.</summary>
    [JsonIgnore]
    public bool HasBuyer => offerId.Length > 0;
}
