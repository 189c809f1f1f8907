namespace Vantor.UI;

/// <summary>A slot in a workshop that the player can buy.</summary>
public class PurchasableSlot : Component
{
    public GroupTransition slotTransition = null!;
    public SceneObject? adviceBuyPreviousFirst;
    public CostButtonUI buySlotButton = null!;

    Action? clickCallback;

    /// <summary>Offers the slot for a price.</summary>
    /// <param name="callbackOnBuySlot">Buys the slot. It is called after a tap on the price has hidden the slot, and must show it again if that fails.</param>
    /// <param name="canPurchase">False if an earlier slot must be bought first.</param>
    public void InitializeSlot(CostData cost, Action callbackOnBuySlot, bool canPurchase)
    {
        clickCallback = callbackOnBuySlot;
        buySlotButton.FillCheckCostButton(ClickBuySlot, textButton: null, cost);

        var mustBuyPreviousFirst = !canPurchase;
        buySlotButton.DisableButton(mustBuyPreviousFirst);
        adviceBuyPreviousFirst?.SetActive(mustBuyPreviousFirst);
        ShowSlot(true);
    }

    public void ShowSlot(bool show) => slotTransition.DoTween(show);

    public void ClickBuySlot()
    {
        // ignores the second tap of a double tap, because another slot for sale or for rent moves to this place
        World.Ui.Input.IgnoreDoubleTap();

        // the slot stays hidden during the purchase
        ShowSlot(false);
        clickCallback?.Invoke();
    }
}

/// <summary>A slot that is unlocked at a certain level of its building.</summary>
public class LockedSlot : Component
{
    public Text informationTxt = null!;
    public GroupTransition slotTransition = null!;

    Action? clickCallback;

    /// <summary>Shows at which level of the building the slot is unlocked.</summary>
    public void InitializeSlot(string buildingName, int level, Action? clickCallback = null)
    {
        var description = StringTables.Get(TextTables.Buildings, "building_locked_slot_description");
        informationTxt.Content = TextFormat.FillPlaceholders(description, buildingName, level);
        this.clickCallback = clickCallback;
        ShowSlot(true);
    }

    public void ShowSlot(bool show) => slotTransition.DoTween(show);

    public void ClickLockedSlot() => clickCallback?.Invoke();
}

/// <summary>A slot that the player rents by watching an ad.</summary>
public class RentSlot : Component
{
    public AdButton rentSlotButton = null!;
    public GroupTransition slotTransition = null!;

    Action<OnShowAdEnd>? adFullyWatchedCallback;

    public void InitializeSlot(Action<OnShowAdEnd>? callbackRentSlot)
    {
        rentSlotButton.FillAdButton(OnFullAdWatchedCallback);
        adFullyWatchedCallback = callbackRentSlot;
    }

    /// <summary>Rents the slot, if the player has watched the ad until its end.</summary>
    public void OnFullAdWatchedCallback(OnShowAdEnd end)
    {
        if (!end.isWatchedUntilEnd)
            return;

        ShowSlot(false);
        adFullyWatchedCallback?.Invoke(end);
    }

    /// <summary>Shows or hides the slot. It stays hidden while no ads are available.</summary>
    public void ShowSlot(bool show) => slotTransition.DoTween(show && rentSlotButton.IsAdActive());

    /// <summary>Returns whether the slot is shown.</summary>
    public bool HasEntered() => slotTransition.hasEntered;

    public bool IsAvailableToRent() => HasEntered() && rentSlotButton.IsAdActive();

    public string GetAdLocation() => rentSlotButton.GetAdLocation();
}
