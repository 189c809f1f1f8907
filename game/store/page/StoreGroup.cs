namespace Vantor.UI;

/// <summary>One small shop of the store: a shopkeeper behind his counter, and the cards of his products in front of it.</summary>
public sealed partial class StoreGroup : Component
{
    const float SmileSeconds = 0.9f;

    /// <summary>The expression is updated a little after the end of the smile, because the smile might not have ended yet otherwise.</summary>
    const float EndOfSmileDelay = 0.1f;

    public UICharacter shopkeeper = null!;
    public SceneObject awningObject = null!;

    /// <summary>The parts of the passage above and below the shop that are only visible in a tall window.</summary>
    public SceneObject extensions = null!;

    /// <summary>The shopkeeper's speech balloon, shown while the player stops at his shop.</summary>
    public GroupTransition speechBalloon = null!;
    public readonly List<ProductCard> cards = [];

    StoreRequirements requirements = null!;
    bool isCentred;

    /// <summary>True if the tab's tag for free products contains the word "free", false if it contains an ad icon.</summary>
    bool doesFreeTagSayFree = true;
    double smileEndTime;

    public GroupData GroupData { get; private set; } = null!;

    public GroupVisualData GroupVisualData { get; private set; } = null!;

    public Tab? Tab { get; set; }

    /// <summary>True if the shop is available to the player and has at least one product to sell.</summary>
    public bool IsOpen { get; private set; } = true;

    /// <summary>Raised when one of the shop's products appears while the store is open.</summary>
    public event Action? OnNewProductAvailable;

    /// <summary>Returns the key of the text with the shop's name. Groups without a key in their settings have one that is made from their id.</summary>
    public static string GetTitleKey(GroupVisualData group) =>
        string.IsNullOrEmpty(group.localizationTitleId) ? $"{group.groupId}_group_title" : group.localizationTitleId;

    public static string GetDescriptionKey(GroupVisualData group) => $"{group.groupId}_group_description";

    void RaiseNewProduct() => OnNewProductAvailable?.Invoke();

    /// <summary>Shows or hides the shop and its products, depending on whether they are available to the player.</summary>
    public void UpdateAvailability()
    {
        var hasVisibilityChanged = false;
        var hasAnyProduct = false;
        foreach (var card in cards)
        {
            hasVisibilityChanged |= card.UpdateAvailability();
            hasAnyProduct |= card.IsProductShown;
        }

        if (hasVisibilityChanged)
            PositionCards();

        // a shop without products is closed
        SetOpen(hasAnyProduct && requirements.CheckAvailability());
    }

    /// <summary>Opens or closes the shop. A closed shop is hidden, together with its tab.</summary>
    void SetOpen(bool isOpen)
    {
        if (isOpen == IsOpen)
            return;

        IsOpen = isOpen;
        Object.SetActive(isOpen);
        Tab?.Object.SetActive(isOpen);
    }

    /// <summary>Updates the tags on the shop's tab, which say that the shop has new products or free ones.</summary>
    public void UpdateTabNotifications()
    {
        if (Tab is null)
            return;

        Tab.SetNewTagActive(cards.Exists(static card => card.IsNew));
        Tab.SetFreeTagActive(cards.Exists(static card => card.ProductData.IsFree));

        var isAnyFreeWithoutAd = cards.Exists(static card => BuyButtonStore.IsFreeNow(card.ProductData));
        UpdateFreeTagText(saysFree: isAnyFreeWithoutAd);
    }

    /// <summary>Writes the word "free" on the tab's tag for free products, or an ad icon if the player must watch an ad for each of them.</summary>
    void UpdateFreeTagText(bool saysFree)
    {
        if (saysFree == doesFreeTagSayFree)
            return;

        var tagText = Tab?.freeTag?.GetInBranch<Text>(withInactive: true);
        if (tagText is null)
            return;

        doesFreeTagSayFree = saysFree;
        tagText.Content = saysFree ? StringTables.Get(TextTables.Store, "free") : HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH);
    }

    /// <summary>Called when the player opens the store, except the first time. Products that appear after that count as new.</summary>
    public void RefreshGroup() => cards.ForEach(static card => card.StartStoreVisit());

    /// <summary>Called when the player leaves the store. The products no longer count as new.</summary>
    public void Close() => cards.ForEach(static card => card.EndStoreVisit());

    /// <summary>Makes the shopkeeper look up and speak when the player stops at his shop.</summary>
    public void SetInCentre(bool isInCentre)
    {
        if (isCentred == isInCentre)
            return;

        isCentred = isInCentre;
        speechBalloon.DoTween(isInCentre);
        UpdateShopkeeperExpression();
        if (isInCentre)
            StretchAwning();
    }

    /// <summary>Makes the awning longer for a moment.</summary>
    void StretchAwning()
    {
        awningObject.LocalScale = new(1, 1.12f, 1);
        awningObject.TweenScale(Vector3.One, seconds: 0.7f, Ease.BackOut, unscaled: true);
    }

    /// <summary>Lets the shopkeeper cheer for a moment.</summary>
    public void LetShopkeeperSmile()
    {
        smileEndTime = World.Time.UnscaledSeconds + SmileSeconds;
        UpdateShopkeeperExpression();
        CallLater(SmileSeconds + EndOfSmileDelay, UpdateShopkeeperExpression);
    }

    /// <summary>Shows the shopkeeper with the expression that suits the moment.</summary>
    void UpdateShopkeeperExpression()
    {
        var expression = GetShopkeeperExpression();
        if (expression == shopkeeper.currentExpression)
            return;

        // the picture ends at the counter, so the shopkeeper stretches instead of hopping
        if (expression == ExpressionType.HAPPY)
            shopkeeper.Object.TweenCheering(hopCount: 1, height: 0, stretch: 0.06f);
        shopkeeper.FillCharacter(shopStyle.Shopkeeper, expression).Forget();
    }

    ExpressionType GetShopkeeperExpression()
    {
        var isSmiling = World.Time.UnscaledSeconds < smileEndTime;
        if (isSmiling)
            return ExpressionType.HAPPY;
        return isCentred ? ExpressionType.NEUTRAL : ExpressionType.THOUGHTFUL;
    }
}
