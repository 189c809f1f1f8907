namespace Vantor.RuntimeData;

/// <summary>A buyer's offer for an item in the pawnshop, or the waiting time for one.</summary>
public class PawnshopOfferData
{
    /// <summary>Empty during the waiting time.</summary>
    public string offerId = "";

    /// <summary>The offered amount of soft currency.</summary>
    public int? value;

    /// <summary>The difference from the item's price as a share: 0.25 is 25 % more.</summary>
    public float priceDiff;

    /// <summary>The index of the buyer in the pawnshop's list of characters.</summary>
    public int character;

    /// <summary>When the waiting time or the offer ends.</summary>
    public DateTime? endTime;

    /// <summary>The number of minutes that one ad saves.</summary>
    public float adHurryReductionTime;

    /// <summary>True if a buyer has made an offer.</summary>
    [JsonIgnore] public bool HasBuyer => offerId.Length > 0;
}
