namespace Vantor.UI;

/// <summary>The card of one product in the store: what it contains, what it costs, and whether it is available.</summary>
public sealed partial class ProductCard : Component
{
    /// <summary>How long a bought product takes to leave its card, how long the card stays empty, and how long the next product takes to appear.</summary>
    const float LeaveSeconds = 0.1f, EmptySeconds = 0.15f, ReturnSeconds = 0.3f;

    public BuyButtonStore buyButton = null!;
    public SceneObject pictureObject = null!, newTag = null!;
    public TimerUI? offerEndTimer;
    public GroupTransition visibilityTransition = null!;

    StoreRequirements requirements = null!;

    /// <summary>True while the player is in the store. False during the first visit, in which the store is still being built.</summary>
    bool hasVisitStarted;

    public ProductData ProductData { get; private set; } = null!;

    /// <summary>True if the product appeared while the store was open.</summary>
    public bool IsNew { get; private set; }

    /// <summary>True if the card is visible, because the product is available.</summary>
    public bool IsProductShown { get; private set; }

    /// <summary>Raised when the product appears while the store is open.</summary>
    public event Action? OnNewAvailable;

    /// <summary>Checks whether the product is available now, and shows or hides its card.</summary>
    /// <returns>True if the card has appeared or disappeared.</returns>
    public bool UpdateAvailability()
    {
        var isAvailable = requirements.CheckAvailability();
        UpdateBuyButton(isAvailable);

        // the timer starts as soon as the end of the offer is known
        var needsEndTime = offerEndTimer is { endDateTime: null };
        if (needsEndTime)
            offerEndTimer!.SetTimer(requirements.GetEndDate());

        var hasChanged = isAvailable != IsProductShown;
        if (!hasChanged)
            return false;

        IsProductShown = isAvailable;
        if (hasVisitStarted)
            AnimateChangeDuringVisit();
        else
            visibilityTransition.SetState(isAvailable);
        return true;
    }

    /// <summary>Updates the buy button. A change of the button counts for the product from the next check on.</summary>
    void UpdateBuyButton(bool isProductAvailable)
    {
        ProductData.IsAvailable = isProductAvailable && buyButton.IsInteractable;
        buyButton.SetButtonState();
    }

    /// <summary>Lets the card appear or disappear while the player is in the store. A product that appears counts as new.</summary>
    void AnimateChangeDuringVisit()
    {
        visibilityTransition.DoTween(IsProductShown);
        if (!IsProductShown)
            return;

        IsNew = true;
        newTag.SetActive(true);
        OnNewAvailable?.Invoke();
    }

    /// <summary>Called when the player opens the store, except the first time. If the product appears after that, it counts as new.</summary>
    public void StartStoreVisit() => hasVisitStarted = true;

    /// <summary>Removes the "new" label, because the player has seen the product.</summary>
    public void EndStoreVisit()
    {
        hasVisitStarted = false;
        IsNew = false;
        newTag.SetActive(false);
    }

    /// <summary>The middle of the product's picture on the screen.</summary>
    public Vector2 PictureCentre => pictureObject.Rect!.WorldBounds.Centre;

    /// <summary>Removes the product's picture, because icons of the bought goods leave the card there. Then another one appears.</summary>
    public void PlayBoughtAnimation()
    {
        HelperCore.TriggerAudio(AudioList.STORE_HOP);
        World.Tweens.Kill(pictureObject);
        pictureObject.TweenScale(Vector3.Zero, LeaveSeconds, Ease.QuadIn, unscaled: true).OnEnd =
            () => pictureObject.TweenScale(Vector3.One, ReturnSeconds, Ease.BackOut, delay: EmptySeconds, unscaled: true);
    }
}
