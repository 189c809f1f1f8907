namespace Vantor.UI;

/// <summary>A popup for one offer: its products, a suitable background, and a character who recommends them.</summary>
public sealed class OfferBanner : Component
{
    const string BACKGROUND_VISUAL_FORMAT = "offer_banner-{0}";
    const float Width = 900, Height = 520, CharacterHeight = 400, CardHeight = 316, CardWidth = 270, Gap = 16, ThingSize = 64;

    static readonly BoxStyle
        frame = Theme.Panel with { Fill = Colour.FromHex("FFF3DC"), FillBelow = null, Radius = 34, Edge = 10 },
        band = new() { Fill = Colour.FromHex("182642E8"), FillBelow = Colour.FromHex("182642C0"), RoundTopOnly = true, Radius = 24 };

    /// <summary>The icons that are shown behind the products, for each theme of the background.</summary>
    static readonly Dictionary<StoreSettings.BannerTheme, string[]> themes = new()
    {
        [StoreSettings.BannerTheme.NONE] = [],
        [StoreSettings.BannerTheme.SC_HC] = ["sc", "hc"],
        [StoreSettings.BannerTheme.HC] = ["hc"],
        [StoreSettings.BannerTheme.ENERGY] = ["energy"],
        [StoreSettings.BannerTheme.POWER_UPS] = ["power_up_kick", "power_up_calculator", "power_up_wallet"],
        [StoreSettings.BannerTheme.MATERIALS] = ["brick", "tool", "glass"],
    };

    /// <summary>The positions of the icons, relative to the centre of the background, and their angles in degrees.</summary>
    static readonly (float X, float Y, float Angle)[] iconPlaces =
        [(-392, 90, -14), (-388, -52, 12), (-394, -190, -8), (-106, 92, 18), (-62, -52, -10),
            (-112, -182, 8), (392, 96, 12), (346, 6, -16), (396, -88, 10), (340, -184, -8)];

    public Image place = null!;
    public Text txtTitle = null!, txtSubTitle = null!, account = null!;
    public TimerUI timer = null!;
    public UICharacter character = null!;
    public SceneObject container = null!, theme = null!;

    readonly List<ProductCard> currentSpawnedProducts = [];

    static StoreData Catalogue => DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData;

    static PlayerStoreData Store => DataContainers.Get<RuntimePlayerStoreScriptable>().Data;

    public OfferBannerData? currentData { get; private set; }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("offer").FillParent();
        return root.Add<OfferBanner>(banner =>
        {
            var window = root.Child("window").FillParent();
            var overlay = window.Child("veil").FillParent();
            overlay.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var panel = window.Child("panel").PinAt(new(0.5f), new(Width, Height));
            panel.Add<BoxGraphic>(static shape => shape.Style = frame);
            banner.Fill(panel);
            var close = panel.CloseButton(Close);
            close.Object.PinAt(Vector2.One, new(46, 48), new(8, 10));
            OutsideTapCloser.AddTo(overlay, close.Click);
            var page = root.AddWindowTransition(window, panel).AddSounds().AsPage(StorePages.Offer);
            page.onEnterPage.Add(banner.InitializeBanner);
            page.onExitPage.Add(banner.OnClosePopup);
        }).Object.Get<UIPage>()!;
    }

    static void Close() => Send(new TriggerClosePopup());

    void Fill(SceneObject panel)
    {
        var scene = panel.Child("scene").PinAt(new(0.5f, 1), new(Width - 20, Height - 30), new(0, -10));
        place = scene.Picture(null, new Vector2(Width - 20, Height - 30));
        place.Object.FillParent();
        place.Style = PictureStyle.Cover with { Radius = 24 };
        theme = scene.Child("theme").FillParent();
        var head = scene.Child("head").PinAt(new(0.5f, 1), new(Width - 20, 92));
        head.AddBackground(band);
        txtTitle = head.Text("", Theme.TextOnColour(32, Theme.CurtainNight.Fill, TextAlign.Left) with { Wraps = false });
        txtTitle.Object.PinAt(new(0, 1), new(Width - 240, 46), new(26, -6));
        txtSubTitle = head.Text("", Theme.TextOnGlass with { Align = TextAlign.Left });
        txtSubTitle.Object.PinAt(new(0, 0), new(Width - 90, 30), new(26, 12));
        var clock = head.Pill("clock", "", 150, name: "time");
        timer = clock.Object.Parent!.PinAt(new(1, 1), new(150, 38), new(-56, -10)).Add<TimerUI>(timerUI => timerUI.timerText = clock);
        character = scene.Person(CharacterType.MAYA, ExpressionType.NEUTRAL, CharacterHeight, CharacterSize.FULL);
        character.Object.PinAt(new(0, 0), character.Rect.SizeDelta, new(44, -10));
        account = scene.Pill("practice_card", "", 380, name: "account");
        account.Style = Theme.TextOnGlass with { Size = 15, MinSize = 10 };
        account.Object.Parent!.PinAt(new(0.5f, 1), new(380, 38), new(150, -98));
        container = scene.Child("products").FillParent();
    }

    public void InitializeBanner()
    {
        // takes a new offer only if there is none, because this popup may just have been covered by another one
        currentData ??= OfferQueue.Current.Take(offer => Catalogue.GetGroupByID(offer.groupId) is { } group && OfferIcon.CreateRules(group, Store).Check());
        if (currentData is not { products.Count: > 0 } offer)
        {
            currentData = null;
            World.Post(Close);
            return;
        }
        HelperCore.TriggerAudio(AudioList.STORE_OFFER);
        place.Picture = Icons.Portrait(string.Format(CultureInfo.InvariantCulture, BACKGROUND_VISUAL_FORMAT,
            offer.offerBannerConfig.backgroundVisualStyle.ToString().ToLowerInvariant()));
        if (offer.customLocalization is [_, ..] customTexts)
        {
            var texts = HelperCore.FindLanguageEntry(customTexts, DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.languageCode ?? "");
            (txtTitle.Content, txtSubTitle.Content) = (texts.title ?? "", texts.subTitle ?? "");
        }
        else
            (txtTitle.Content, txtSubTitle.Content) = (StringTables.Get(Texts.Store, offer.localizationTitleId ?? ""),
                TextFormat.Fill(StringTables.Get(Texts.Store, offer.localizationSubTitleId ?? ""),
                    Catalogue.GetProductByID(offer.products[0].gameProductId) is { } first ? ProductPresentation.GetAmounts(first) : []));
        ShowTheme(themes[offer.offerBannerConfig.themeVisualStyle]);
        ShowProducts(offer);
        ShowCharacter(offer);
        account.Content = IAPController.Instance.Account;
        account.Object.Parent!.SetActive(currentSpawnedProducts.Exists(static card => card.ProductData.productCostType == CurrencyType.REAL_MONEY));
        var end = Catalogue.GetGroupByID(offer.groupId) is { } group ? OfferIcon.CreateRules(group, Store).GetEnd() : null;
        timer.Object.SetActive(end is not null);
        timer.SetTimer(end);
    }

    void ShowTheme(string[] iconNames)
    {
        Clear(theme);
        for (var index = 0; iconNames.Length > 0 && index < iconPlaces.Length; index++)
        {
            var (x, y, angle) = iconPlaces[index];
            theme.Icon(iconNames[index % iconNames.Length], ThingSize).Object.PinAt(new(0.5f), new(ThingSize), new(x, y)).LocalAngles = new(0, 0, angle);
        }
    }

    void ShowProducts(OfferBannerData offer)
    {
        Clear(container);
        currentSpawnedProducts.Clear();
        (ProductData Product, ProductVisualData Visuals)[] products =
            [.. offer.products.Select(visuals => (Catalogue.GetProductByID(visuals.gameProductId)!, visuals))
                .Where(static entry => entry.Item1 is { enabled: true })];
        var width = MathF.Min(CardWidth, (Width - 120) / Math.Max(1, products.Length));
        // places the products to the right of the character, or in the middle if there is none
        var centreX = HasCharacter(offer) ? 150 : 0;
        for (var index = 0; index < products.Length; index++)
        {
            var (product, visuals) = products[index];
            var card = ProductCard.Build(container, product, visuals, new(width, CardHeight),
                Store.RegisterProductAvailability(product), card => Buy(card.ProductData));
            card.Object.PinAt(new(0.5f, 0), new(width, CardHeight), new(centreX + (index - (products.Length - 1) / 2f) * (width + Gap), 24));
            card.Refresh();
            currentSpawnedProducts.Add(card);
        }
        if (Catalogue.GetProductByID(offer.buyAllGameProductId ?? "") is not { enabled: true } bundle || currentSpawnedProducts.Count < 2)
            return;
        var button = container.ActionButton(ButtonStyle.Buy, "", name: "buy all");
        button.Object.PinAt(new(0.5f, 0), new(280, 52), new(centreX, -8));
        button.FillButton(() => Buy(bundle), $"{StringTables.Get(Texts.Store, "buy_all")} {BuyButtonStore.GetPriceText(bundle)}");
    }

    void Buy(ProductData product) => World.Scenes.Find<StoreBannersController>()?.OnPressBuyProduct(product);

    static bool HasCharacter(OfferBannerData offer) =>
        offer.offerBannerConfig.characterVisualStyle != StoreSettings.BannerCharacter.NONE && offer.products.Count < 3;

    void ShowCharacter(OfferBannerData offer)
    {
        character.Object.SetActive(HasCharacter(offer));
        if (HasCharacter(offer) && Enum.TryParse<CharacterType>(offer.offerBannerConfig.characterVisualStyle.ToString(), out var person))
            character.FillCharacter(person, ExpressionType.HAPPY).Forget();
    }

    protected override void OnStep()
    {
        if (currentData is null || !HelperCore.IsFrameToUpdate())
            return;
        foreach (var card in currentSpawnedProducts)
            card.Refresh();
        // closes the popup if nothing is left to buy, for example because an earlier purchase has been delivered
        if (currentSpawnedProducts.TrueForAll(static card => !card.IsShown)
            && DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == StorePages.Offer)
            Close();
    }

    void OnClosePopup()
    {
        // keeps the offer while another popup only covers it
        if (!DataContainers.Get<RuntimePagesScriptable>().Data.popupStack.Contains(StorePages.Offer))
            currentData = null;
    }

    static void Clear(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
            child.Destroy();
    }
}
