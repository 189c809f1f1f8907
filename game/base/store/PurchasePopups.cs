namespace Vantor.UI;

/// <summary>Popups that confirm an expensive purchase, and show whether a purchase succeeded.</summary>
public static class PurchasePopups
{
    /// <summary>A purchase needs a confirmation if it costs more than this fraction of the player's gems.</summary>
    const float ExpensiveFraction = 1f / 3;

    static int GemBalance => GameData.Wallet.Gems;

    static PurchasePopupState CurrentState => World.Current.GetSingleton<PurchasePopupState>();

    public static void RegisterPopups(World world)
    {
        StorePopupLayer.AddPopup(world, StorePageNames.PurchaseConfirmation, BuildConfirmationPopup);
        StorePopupLayer.AddPopup(world, StorePageNames.BuySuccess, StoreBuySuccessPopup.Build);
        StorePopupLayer.AddPopup(world, StorePageNames.FailedOrLatePurchase, StoreBuyErrorPopup.Build);
    }

    static UIPage BuildConfirmationPopup(SceneObject canvas) => canvas.AddConfirmationPopup(
        StorePageNames.PurchaseConfirmation, TextTables.Store, textKey: "dear",
        onConfirm: static () => CurrentState.OnConfirmed(),
        getTextValues: static () => GetConfirmationTextValues(CurrentState.ProductToConfirm!),
        getPicture: static () => ProductPresentation.GetPicture(CurrentState.ProductToConfirm!));

    /// <summary>Returns the product's name, its price and the player's gems.</summary>
    static object[] GetConfirmationTextValues(ProductData product) =>
    [
        ProductPresentation.GetName(product),
        HelperConvertAndFormat.FormatNumber(product.pricing.cost),
        HelperConvertAndFormat.FormatNumber(GemBalance),
    ];

    /// <summary>Returns whether the product costs a large part of the player's gems.</summary>
    public static bool NeedsConfirmation(ProductData product)
    {
        var isPaidWithGems = product.productCostType == CurrencyType.HC;
        return isPaidWithGems && product.pricing.cost > GemBalance * ExpensiveFraction;
    }

    /// <summary>Asks the player whether to buy an expensive product.</summary>
    /// <param name="onConfirmed">Called when the player confirms the purchase.</param>
    public static void AskForConfirmation(ProductData product, Action onConfirmed)
    {
        CurrentState.ProductToConfirm = product;
        CurrentState.OnConfirmed = onConfirmed;
        Send(new TriggerOpenPopup(StorePageNames.PurchaseConfirmation));
    }

    /// <summary>The product that the success popup shows.</summary>
    public static ProductData? LastPurchasedProduct => CurrentState.LastPurchasedProduct;

    /// <summary>The title and text of the error popup.</summary>
    public static (string Title, string Reason) ErrorPopupTexts => (CurrentState.ErrorTitle, CurrentState.ErrorReason);

    /// <summary>Shows the product that was bought. The task ends when the player closes the popup.</summary>
    public static Task ShowSuccess(ProductData? product)
    {
        CurrentState.LastPurchasedProduct = product;
        return ShowPopup(StorePageNames.BuySuccess);
    }

    /// <summary>Shows why a purchase failed, or that its goods will be delivered later. Shows nothing if the player cancelled it.</summary>
    public static Task ShowError(PurchaseResult result) => result.Outcome switch
    {
        PurchaseOutcome.Cancelled => Task.CompletedTask,
        PurchaseOutcome.DeliveredLater => ShowError("not_yet_title", GetStoreText("buy_error_follows")),
        _ => ShowError("not_bought_title", result.ErrorText.Length > 0 ? result.ErrorText : GetStoreText("buy_error_failed")),
    };

    static Task ShowError(string titleKey, string reason)
    {
        CurrentState.ErrorTitle = GetStoreText(titleKey);
        CurrentState.ErrorReason = reason;
        return ShowPopup(StorePageNames.FailedOrLatePurchase);
    }

    static string GetStoreText(string key) => StringTables.Get(TextTables.Store, key);

    /// <summary>Opens a popup. The task ends when the player closes it.</summary>
    static Task ShowPopup(string popup)
    {
        CurrentState.PopupCompletion = new();
        Send(new TriggerOpenPopup(popup));
        return CurrentState.PopupCompletion.Task;
    }

    /// <summary>Must be called when the player closes the success or the error popup.</summary>
    internal static void CompletePopup() => CurrentState.PopupCompletion.TrySetResult();

    sealed class PurchasePopupState
    {
        public ProductData? LastPurchasedProduct;

        /// <summary>
        /// The product in the confirmation popup. Kept apart from <see cref="LastPurchasedProduct"/>, because the result of an earlier purchase can be shown
        /// over that popup.
        /// </summary>
        public ProductData? ProductToConfirm;
        public string ErrorTitle = "", ErrorReason = "";
        public TaskCompletionSource PopupCompletion = new();
        public Action OnConfirmed = static () => { };
    }
}

/// <summary>The popup after a purchase: a shopkeeper hands over the product.</summary>
public sealed class StoreBuySuccessPopup : Component
{
    const float PopupWidth = 520, ProductSize = 170;

    /// <summary>The popup grows when the card reader has nearly left the screen, and the confetti starts when the popup is complete.</summary>
    const float GrowthDelaySeconds = 0.12f, CelebrationDelaySeconds = 0.5f;

    /// <summary>How long the shopkeeper raises both arms.</summary>
    const float CheeringSeconds = 0.9f;

    public Image productImage = null!;
    public Text productName = null!;
    Confetti[] confetti = [];
    CanvasGroup confettiGroup = null!;
    public UICharacter shopkeeper = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var popupObject = canvas.AddChild("bought").FillParent();
        var popup = popupObject.Add<StoreBuySuccessPopup>();
        var dialog = popupObject.AddDialog(new(TextTables.Store, "bought_title"), popup.BuildContent, PopupWidth, popup.ClosePopup);
        popupObject.Get<WindowTransition>()!.growthDelaySeconds = GrowthDelaySeconds;

        // the confetti flies up from both sides of the panel, and behind it, so that it never covers the texts
        var panel = popupObject.Find("panel")!;
        var confettiObject = panel.Parent!.AddChild("confetti").PinAt(Anchor.Centre, size: new(10));
        confettiObject.SiblingIndex = panel.SiblingIndex;
        popup.confettiGroup = confettiObject.Add<CanvasGroup>();
        popup.confetti = [AddConfetti(-PopupWidth / 2), AddConfetti(PopupWidth / 2)];

        var page = dialog.ConvertToPage(StorePageNames.BuySuccess);
        page.onEnterPage.Add(popup.ShowProduct);
        page.onExitPage.Add(popup.OnClose);
        return page;

        Confetti AddConfetti(float x) => confettiObject.AddChild("side").PinAt(Anchor.Centre, size: new(10), offset: new(x, 0)).Add<Confetti>();
    }

    void BuildContent(SceneObject panel)
    {
        const float height = 230;
        var scene = panel.AddChild("scene").SetSize(height: height);
        scene.AddSkyBackground(height);

        // the shopkeeper stands on the left, and holds out the product to the right
        shopkeeper = scene.AddCharacter(CharacterType.NED, ExpressionType.NEUTRAL, height, CharacterSize.HALF);
        shopkeeper.PinAt(Anchor.BottomLeft, size: new(height), offset: new(8, 0));
        shopkeeper.Object.Add<CachedUiLayer>();

        const float haloSize = ProductSize + 40;
        var halo = scene.AddChild("halo").PinAt(Anchor.Right, size: new(haloSize), offset: new(-16, 6));
        halo.AddBackground(Theme.Halo);
        productImage = halo.AddEmptyPicture(ProductSize);
        productImage.PinAt(Anchor.Centre, size: new(ProductSize));

        productName = panel.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        panel.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Rewards, "continue"), ClosePopup).PressOnEnterKey();
    }

    /// <summary>Shows the product that was bought last, with an animation.</summary>
    void ShowProduct()
    {
        var product = PurchasePopups.LastPurchasedProduct;
        if (product is null)
            return;

        shopkeeper.FillCharacter(ShopStyle.GetShopkeeper(product), ExpressionType.NEUTRAL).Forget();
        productImage.Picture = ProductPresentation.GetPicture(product);
        productName.Content = ProductPresentation.GetName(product);

        // the picture grows from a fifth of its size, and moves even if the game is paused
        productImage.Object.LocalScale = new(0.2f);
        productImage.Object.TweenScale(Vector3.One, 0.45f, Ease.BackOut, delay: 0.15f, unscaled: true);

        // gems and other rewards will fly out of the picture to the player's balance. When the popup opens for the first time, UpdateLayouts gives the
        // picture its place
        World.Ui.UpdateLayouts();
        Send(new TriggerNextRewardScreenPosition(productImage.Rect.WorldBounds.Centre, delaySeconds: CelebrationDelaySeconds));

        CallLater(CelebrationDelaySeconds, Celebrate);
    }

    void Celebrate()
    {
        ShowShopkeeper(ExpressionType.HAPPY);
        shopkeeper.Object.TweenCheering(hopCount: 1, height: 0, stretch: 0.06f);
        CallLater(CheeringSeconds, () => ShowShopkeeper(ExpressionType.NEUTRAL));
        World.Tweens.Kill(confettiGroup);
        confettiGroup.Alpha = 1;
        foreach (var side in confetti)
            side.Play();
        HelperCore.TriggerAudio(AudioList.STORE_TILL);
    }

    void ShowShopkeeper(ExpressionType expression) => shopkeeper.FillCharacter(shopkeeper.currentCharacter, expression).Forget();

    void ClosePopup() => Send(new TriggerClosePopup());

    void OnClose()
    {
        StopAllRoutines();

        // the confetti belongs to the popup, and doesn't go on falling in front of the game
        confettiGroup.TweenAlpha(0, seconds: 0.15f);
        Send(new OnStoreBuySuccessPopupClosed());
        PurchasePopups.CompletePopup();
    }
}

/// <summary>The popup after a purchase that failed, or whose goods will be delivered later.</summary>
public sealed class StoreBuyErrorPopup : Component
{
    public Text title = null!, message = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var popupObject = canvas.AddChild("not bought").FillParent();
        var popup = popupObject.Add<StoreBuyErrorPopup>();

        // the texts are empty until the popup opens
        var dialog = popupObject.AddDialogWithUntranslatedTitle(title: "", popup.BuildContent, width: 460, ClosePopup);
        popup.title = popupObject.Find("title")!.Get<Text>()!;

        var page = dialog.ConvertToPage(StorePageNames.FailedOrLatePurchase);
        page.onEnterPage.Add(popup.ShowError);
        page.onExitPage.Add(OnClose);
        return page;
    }

    /// <summary>Shows the error of the last purchase.</summary>
    void ShowError()
    {
        title.Content = PurchasePopups.ErrorPopupTexts.Title;
        message.Content = PurchasePopups.ErrorPopupTexts.Reason;
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddEmblem(Icons.Get("practice_card"), size: 110);
        message = panel.AddPopupMessage();
        panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), ClosePopup).PressOnEnterKey();
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    static void OnClose()
    {
        Send(new OnStoreBuyErrorPopupClosed());
        PurchasePopups.CompletePopup();
    }
}
