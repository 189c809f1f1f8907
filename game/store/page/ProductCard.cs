namespace Vantor.UI;

/// <summary>One product before its shop: what it brings, what it costs, and whether it is there at all.</summary>
public sealed partial class ProductCard : Component
{
    const float HopHeight = 26, HopSeconds = 0.2f;

    public BuyButtonStore buyButton = null!;
    public SceneObject ware = null!, newTag = null!;
    public TimerUI? timer;
    public GroupTransition transition = null!;

    StoreRequirements requirements = null!;
    Vector2 shelf;
    bool isShown, wasRefreshed;

    public ProductData ProductData { get; private set; } = null!;

    /// <summary>It came into view while the player was looking on.</summary>
    public bool IsNew { get; private set; }

    public bool IsShown => isShown;

    /// <summary>Called when it has become new.</summary>
    public event Action? OnNewAvailable;

    /// <returns>Whether its place among the others has changed.</returns>
    public bool Refresh()
    {
        var isThere = requirements.Check();
        ProductData.IsAvailable = isThere && buyButton.IsInteractable;
        buyButton.SetButtonState();
        if (timer is { endDateTime: null })
            timer.SetTimer(requirements.GetEnd());
        if (isThere == isShown)
            return false;
        isShown = isThere;
        // what is there from the start doesn't come in
        if (wasRefreshed)
            transition.DoTween(isThere);
        else
            transition.SetState(isThere);
        if (isThere && wasRefreshed)
        {
            IsNew = true;
            newTag.SetActive(true);
            OnNewAvailable?.Invoke();
        }
        return true;
    }

    /// <summary>From now on, what appears is new.</summary>
    public void RefreshProduct() => wasRefreshed = true;

    /// <summary>The player has seen all there is.</summary>
    public void Close()
    {
        IsNew = wasRefreshed = false;
        newTag.SetActive(false);
    }

    /// <summary>The ware jumps off its shelf.</summary>
    public void Hop()
    {
        HelperCore.TriggerAudio(AudioList.STORE_HOP);
        ware.TweenValue(() => 0f, 1, share => ware.Rect!.AnchoredPosition = shelf with { Y = shelf.Y + HopHeight * MathF.Sin(share * MathF.PI) }, HopSeconds * 2, Ease.Linear, unscaled: true);
    }
}
