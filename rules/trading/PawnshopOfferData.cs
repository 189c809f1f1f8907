namespace Vantor.RuntimeData;

/// <summary>The offer for an item in the pawnshop, or the wait for one.</summary>
public class PawnshopOfferData
{
    /// <summary>Empty while the wait lasts.</summary>
    public string offerId = "";

    /// <summary>Soft currency.</summary>
    public int? value;

    /// <summary>How far the offer is above the item's price: 0.25 is 25 %.</summary>
    public float priceDiff;

    /// <summary>Who offers: the place in the pawnshop's list of characters.</summary>
    public int character;

    /// <summary>When the wait or the offer ends.</summary>
    public DateTime? endTime;

    /// <summary>Minutes that one ad takes off the wait.</summary>
    public float adHurryReductionTime;

    /// <summary>Somebody stands at the counter.</summary>
    [JsonIgnore] public bool IsOnTable => offerId.Length > 0;
}
