namespace Vantor.UI;

/// <summary>The card of one product in the store: what it contains, what it costs, and whether it is available.</summary>
public sealed partial class ProductCard : Component
{
    const float JumpHeight = 26, JumpSeconds = 0.2f;

    public BuyButtonStore buyButton = null!;
    public SceneObject pictureObject = null!, newTag = null!;
    public TimerUI? offerEndTimer;
    public GroupTransition visibilityTransition = null!;

    StoreRequirements requirements = null!;
    Vector2 picturePosition;
    bool isProductShown, hasVisitStarted;

    public ProductData ProductData { get; private set; } = null!;

    /// <summary>True if the product appeared while the store was open.</summary>
    public bool IsNew { get; private set; }

    public bool IsProductShown => isProductShown;

    /// <summary>Raised when the product appears while the store is open.</summary>
    public event Action? OnNewAvailable;

    /// <summary>Checks whether the product is available now, and shows or hides its card.</summary>
    /// <returns>True if the card has appeared or disappeared.</returns>
    public bool UpdateAvailability()
    {
        var isAvailable = requirements.CheckAvailability();
        ProductData.IsAvailable = isAvailable && buyButton.IsInteractable;
        buyButton.SetButtonState();
        if (offerEndTimer is { endDateTime: null })
            offerEndTimer.SetTimer(requirements.GetEndDate());
        if (isAvailable == isProductShown)
            return false;

        isProductShown = isAvailable;

        // products that are available from the start appear without an animation
        if (hasVisitStarted)
            visibilityTransition.DoTween(isAvailable);
        else
            visibilityTransition.SetState(isAvailable);
        if (isAvailable && hasVisitStarted)
        {
            IsNew = true;
            newTag.SetActive(true);
            OnNewAvailable?.Invoke();
        }

        return true;
    }

    /// <summary>Called when the player opens the store, except the first time. If the product appears after that, it counts as new.</summary>
    public void StartStoreVisit() => hasVisitStarted = true;

    /// <summary>Removes the "new" label, because the player has seen the product.</summary>
    public void EndStoreVisit()
    {
        IsNew = hasVisitStarted = false;
        newTag.SetActive(false);
    }

    /// <summary>Plays the animation in which the product's picture jumps.</summary>
    public void PlayBoughtAnimation()
    {
        HelperCore.TriggerAudio(AudioList.STORE_HOP);
        pictureObject.TweenValue(() => 0f, 1,
            progress => pictureObject.Rect!.AnchoredPosition = picturePosition with { Y = picturePosition.Y + JumpHeight * MathF.Sin(progress * MathF.PI) },
            JumpSeconds * 2, Ease.Linear, unscaled: true);
    }
}
