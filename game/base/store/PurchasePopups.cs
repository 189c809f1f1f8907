namespace Vantor.UI;

/// <summary>Popups that confirm an expensive purchase, and show whether a purchase succeeded.</summary>
public static class PurchasePopups
{
    sealed class PurchasePopupState
    {
        public ProductData? Product;

        /// <summary>
        /// The product in the confirmation popup. Kept apart from <see cref="Product"/>, because the result of an earlier purchase can be shown over that
        /// popup.
        /// </summary>
        public ProductData? ProductToConfirm;
        public string Title = "", Reason = "";
        public TaskCompletionSource Closed = new();
        public Action Buy = static () => { };
    }

    /// <summary>A purchase needs a confirmation if it costs more than this fraction of the player's gems.</summary>
    const float ExpensiveShare = 1f / 3;

    static int Gems => DataContainers.Get<RuntimePlayerWalletScriptable>().Data.hc;

    static PurchasePopupState Current => World.Current.GetSingleton<PurchasePopupState>();

    public static void Register(World world)
    {
        StorePopupLayer.Add(world, StorePages.BuyQuestion,
            static canvas => canvas.ConfirmationPopup(StorePages.BuyQuestion, Texts.Store, "dear", static () => Current.Buy(),
                static () => [ProductPresentation.GetName(Current.ProductToConfirm!),
                    HelperConvertAndFormat.FormatNumber(Current.ProductToConfirm!.pricing.cost), HelperConvertAndFormat.FormatNumber(Gems)],
                getPicture: static () => ProductPresentation.GetPicture(Current.ProductToConfirm!)));
        StorePopupLayer.Add(world, StorePages.BuySuccess, StoreBuySuccessPopup.Build);
        StorePopupLayer.Add(world, StorePages.BuyError, StoreBuyErrorPopup.Build);
    }

    public static bool IsExpensive(ProductData product) => product.productCostType == CurrencyType.HC && product.pricing.cost > Gems * ExpensiveShare;

    /// <param name="onConfirmed">Called when the player confirms the purchase.</param>
    public static void AskForConfirmation(ProductData product, Action onConfirmed)
    {
        (Current.ProductToConfirm, Current.Buy) = (product, onConfirmed);
        Send(new TriggerOpenPopup(StorePages.BuyQuestion));
    }

    /// <summary>The product that the success popup shows.</summary>
    public static ProductData? Product => Current.Product;

    /// <summary>The title and text of the error popup.</summary>
    public static (string Title, string Reason) ErrorTexts => (Current.Title, Current.Reason);

    /// <summary>Shows the product that was bought. The task ends when the player closes the popup.</summary>
    public static Task ShowSuccess(ProductData? product) => Show(StorePages.BuySuccess, product, "", "");

    /// <summary>Shows why a purchase failed, or that its goods will be delivered later. Shows nothing if the player cancelled it.</summary>
    public static Task ShowError(PurchaseResult result) => result.Outcome == PurchaseOutcome.Cancelled ? Task.CompletedTask
        : result.Outcome == PurchaseOutcome.DeliveredLater ? Show(StorePages.BuyError, null, "not_yet_title",
            StringTables.Get(Texts.Store, "buy_error_follows"))
        : Show(StorePages.BuyError, null, "not_bought_title", result.Reason.Length > 0 ? result.Reason : StringTables.Get(Texts.Store, "buy_error_failed"));

    static Task Show(string popup, ProductData? product, string title, string reason)
    {
        (Current.Product, Current.Title, Current.Reason, Current.Closed) = (product, StringTables.Get(Texts.Store, title), reason, new());
        Send(new TriggerOpenPopup(popup));
        return Current.Closed.Task;
    }

    internal static void Close() => Current.Closed.TrySetResult();
}

/// <summary>The popup after a purchase: a shopkeeper hands over the product.</summary>
public sealed class StoreBuySuccessPopup : Component
{
    const float Width = 520, WareSize = 170;

    public Image ware = null!;
    public Text wareName = null!;
    public Confetti confetti = null!;
    public UICharacter keeper = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var popupObject = canvas.Child("bought").FillParent();
        var popup = popupObject.Add<StoreBuySuccessPopup>();
        var page = popupObject.Dialog(new(Texts.Store, "bought_title"), popup.Fill, Width, popup.ClosePopup).AsPage(StorePages.BuySuccess);
        popup.confetti = popupObject.Child("confetti").PinAt(new(0.5f), new(10), new(0, -120)).Add<Confetti>();
        page.onEnterPage.Add(popup.Show);
        page.onExitPage.Add(popup.OnClose);
        return page;
    }

    void Fill(SceneObject panel)
    {
        var scene = panel.Child("scene").SetSize(height: 230);
        scene.AddSkyBackground(230);
        keeper = scene.Person(CharacterType.NED, ExpressionType.HAPPY, 230, CharacterSize.HALF);
        keeper.Object.PinAt(new(0, 0), new(230), new(8, 0));
        var halo = scene.Child("hand").PinAt(new(1, 0.5f), new(WareSize + 40), new(-16, 6));
        halo.AddBackground(Theme.Halo);
        ware = halo.Picture(null, WareSize);
        ware.Object.PinAt(new(0.5f), new(WareSize));
        wareName = panel.Text("", Theme.Heading with { Align = TextAlign.Centre });
        panel.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Gains, "continue"), ClosePopup).PressOnEnter();
    }

    void Show()
    {
        if (PurchasePopups.Product is not { } product)
            return;
        keeper.FillCharacter(ShopStyle.GetShopkeeper(product), ExpressionType.HAPPY).Forget();
        ware.Picture = ProductPresentation.GetPicture(product);
        wareName.Content = ProductPresentation.GetName(product);
        ware.Object.LocalScale = new(0.2f);
        ware.Object.TweenScale(Vector3.One, 0.45f, Ease.BackOut, delay: 0.15f, unscaled: true);
        confetti.Play();
        HelperCore.TriggerAudio(AudioList.STORE_TILL);
    }

    void ClosePopup() => Send(new TriggerClosePopup());

    void OnClose()
    {
        Send(new OnStoreBuySuccessPopupClosed());
        PurchasePopups.Close();
    }
}

/// <summary>The popup after a purchase that failed, or whose goods will be delivered later.</summary>
public sealed class StoreBuyErrorPopup : Component
{
    public Text message = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var popupObject = canvas.Child("not bought").FillParent();
        var popup = popupObject.Add<StoreBuyErrorPopup>();
        var page = popupObject.PlainDialog(" ", panel =>
        {
            panel.Emblem(Icons.Get("practice_card"), 110);
            popup.message = panel.Message();
            panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), ClosePopup).PressOnEnter();
        }, 460, ClosePopup).AsPage(StorePages.BuyError);
        var title = popupObject.Find("title")!.Get<Text>()!;
        page.onEnterPage.Add(() => (title.Content, popup.message.Content) = PurchasePopups.ErrorTexts);
        page.onExitPage.Add(OnClose);
        return page;
    }

    static void ClosePopup() => Send(new TriggerClosePopup());

    static void OnClose()
    {
        Send(new OnStoreBuyErrorPopupClosed());
        PurchasePopups.Close();
    }
}
