namespace Vantor.UI;

/// <summary>A popup for one offer: its products, a suitable background, and a character who recommends them.</summary>
public sealed class OfferBanner : Component
{
    const string BACKGROUND_VISUAL_FORMAT = "offer_banner-{0}";
    const float PopupWidth = 900, PopupHeight = 520, CharacterHeight = 400, CardHeight = 316, CardWidth = 270, CardGap = 16, IconSize = 64;

    static readonly BoxStyle
        frameStyle = Theme.Panel with { FillColour = Colour.FromHex("FFF3DC"), GradientBottomColour = null, CornerRadius = 34, EdgeHeight = 10 },
        headerStyle = new()
        {
            FillColour = Colour.FromHex("182642E8"),
            GradientBottomColour = Colour.FromHex("182642C0"),
            RoundsTopOnly = true,
            CornerRadius = 24,
        };

    /// <summary>The icons that are shown behind the products, for each theme of the background.</summary>
    static readonly Dictionary<StoreSettings.BannerTheme, string[]> iconsByTheme = new()
    {
        [StoreSettings.BannerTheme.NONE] = [],
        [StoreSettings.BannerTheme.SC_HC] = ["sc", "hc"],
        [StoreSettings.BannerTheme.HC] = ["hc"],
        [StoreSettings.BannerTheme.ENERGY] = ["energy"],
        [StoreSettings.BannerTheme.POWER_UPS] = ["power_up_kick", "power_up_calculator", "power_up_wallet"],
        [StoreSettings.BannerTheme.MATERIALS] = ["brick", "tool", "glass"],
    };

    /// <summary>The positions of the icons, relative to the centre of the background, and their angles in degrees.</summary>
    static readonly (float X, float Y, float Angle)[] iconPlacements =
        [(-392, 90, -14), (-388, -52, 12), (-394, -190, -8), (-106, 92, 18), (-62, -52, -10),
            (-112, -182, 8), (392, 96, 12), (346, 6, -16), (396, -88, 10), (340, -184, -8)];

    public Image backgroundImage = null!;
    public Text txtTitle = null!, txtSubTitle = null!, accountText = null!;
    public TimerUI timer = null!;
    public UICharacter character = null!;
    public SceneObject container = null!, theme = null!;

    readonly List<ProductCard> currentSpawnedProducts = [];

    static StoreData Catalog => GameData.StoreSettings.storeData;

    static PlayerStoreData PlayerStore => GameData.Get<RuntimePlayerStoreScriptable>().Data;

    public OfferBannerData? currentData { get; private set; }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("offer").FillParent();
        return root.Add<OfferBanner>(banner =>
        {
            var window = root.AddChild("window").FillParent();
            var overlay = window.AddChild("veil").FillParent();
            overlay.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            var panel = window.AddChild("panel").PinAt(Anchor.Centre, size: new(PopupWidth, PopupHeight));
            panel.Add<BoxGraphic>(static shape => shape.Style = frameStyle);
            banner.Fill(panel);
            var close = panel.AddCloseButton(Close);
            close.PinAt(Anchor.TopRight, size: new(46, 48), offset: new(8, 10));
            OutsideTapCloser.AddTo(overlay, close.Click);
            var page = root.AddWindowTransition(window, panel).AddWindowSounds().ConvertToPage(StorePageNames.Offer);
            page.onEnterPage.Add(banner.InitializeBanner);
            page.onExitPage.Add(banner.OnClosePopup);
        }).Object.Get<UIPage>()!;
    }

    static void Close() => Send(new TriggerClosePopup());

    void Fill(SceneObject panel)
    {
        var scene = panel.AddChild("scene").PinAt(Anchor.Top, size: new(PopupWidth - 20, PopupHeight - 30), offset: new(0, -10));
        backgroundImage = scene.AddEmptyPicture(new Vector2(PopupWidth - 20, PopupHeight - 30));
        backgroundImage.FillParent();
        backgroundImage.Style = PictureStyle.Cover with { CornerRadius = 24 };
        theme = scene.AddChild("theme").FillParent();
        var head = scene.AddChild("head").PinAt(Anchor.Top, size: new(PopupWidth - 20, 92));
        head.AddBackground(headerStyle);
        txtTitle = head.AddEmptyText(Theme.CreateTextOnColour(32, Theme.CurtainNight.FillColour, TextAlign.Left) with { Wraps = false });
        txtTitle.PinAt(Anchor.TopLeft, size: new(PopupWidth - 240, 46), offset: new(26, -6));
        txtSubTitle = head.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Left });
        txtSubTitle.PinAt(Anchor.BottomLeft, size: new(PopupWidth - 90, 30), offset: new(26, 12));
        var (timePill, timeText) = head.AddAmountPill("clock", width: 150, name: "time");
        timePill.PinAt(Anchor.TopRight, size: new(150, 38), offset: new(-56, -10));
        timer = timePill.Add<TimerUI>(timerUI => timerUI.timerText = timeText);
        character = scene.AddCharacter(CharacterType.MAYA, ExpressionType.NEUTRAL, CharacterHeight, CharacterSize.FULL);
        character.PinAt(Anchor.BottomLeft, size: character.Rect.SizeDelta, offset: new(44, -10));
        (var accountPill, accountText) = scene.AddAmountPill("practice_card", width: 380, name: "account");
        accountText.Style = Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 };
        accountPill.PinAt(Anchor.Top, size: new(380, 38), offset: new(150, -98));
        container = scene.AddChild("products").FillParent();
    }

    public void InitializeBanner()
    {
        // keeps the offer that is already shown, because this method also runs when a popup that covered this one has closed
        currentData ??= StoreOfferQueue.Current.TakeNextOffer(offer => Catalog.GetGroupByID(offer.groupId) is { } group
            && OfferIcon.CreateOfferRules(group, PlayerStore).CheckAvailability());
        if (currentData is not { products.Count: > 0 } offer)
        {
            currentData = null;
            World.PostToMainThread(Close);
            return;
        }

        HelperCore.TriggerAudio(AudioList.STORE_OFFER);
        backgroundImage.Picture = Icons.GetPortrait(string.Format(CultureInfo.InvariantCulture, BACKGROUND_VISUAL_FORMAT,
            offer.offerBannerConfig.backgroundVisualStyle.ToString().ToLowerInvariant()));
        if (offer.customLocalization is [_, ..] customTexts)
        {
            var texts = HelperCore.FindLanguageEntry(customTexts, GameData.PlayerConfigs.languageCode ?? "");
            txtTitle.Content = texts.title ?? "";
            txtSubTitle.Content = texts.subTitle ?? "";
        }
        else
            (txtTitle.Content, txtSubTitle.Content) = (StringTables.Get(TextTables.Store, offer.localizationTitleId ?? ""),
                TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, offer.localizationSubTitleId ?? ""),
                    Catalog.GetProductByID(offer.products[0].gameProductId) is { } first ? ProductPresentation.GetDescriptionPlaceholderValues(first) : []));
        ShowThemeIcons(iconsByTheme[offer.offerBannerConfig.themeVisualStyle]);
        ShowProducts(offer);
        ShowCharacter(offer);
        accountText.Content = IAPController.Instance.AccountBalanceText;
        accountText.Object.Parent!.SetActive(currentSpawnedProducts.Exists(static card => card.ProductData.productCostType == CurrencyType.REAL_MONEY));
        var end = Catalog.GetGroupByID(offer.groupId) is { } group ? OfferIcon.CreateOfferRules(group, PlayerStore).GetEndDate() : null;
        timer.Object.SetActive(end is not null);
        timer.SetTimer(end);
    }

    void ShowThemeIcons(string[] iconNames)
    {
        DestroyChildren(theme);
        for (var index = 0; iconNames.Length > 0 && index < iconPlacements.Length; index++)
        {
            var (x, y, angle) = iconPlacements[index];
            theme.AddIcon(iconNames[index % iconNames.Length], IconSize).Object
                .PinAt(Anchor.Centre, new(IconSize), new(x, y)).LocalEulerAngles = new(0, 0, angle);
        }
    }

    void ShowProducts(OfferBannerData offer)
    {
        DestroyChildren(container);
        currentSpawnedProducts.Clear();
        (ProductData Product, ProductVisualData Visuals)[] products =
            [.. offer.products.Select(visuals => (Catalog.GetProductByID(visuals.gameProductId)!, visuals))
                .Where(static entry => entry.Item1 is { enabled: true })];
        var width = MathF.Min(CardWidth, (PopupWidth - 120) / Math.Max(1, products.Length));

        // places the products to the right of the character, or in the middle if there is none
        var centreX = HasCharacter(offer) ? 150 : 0;
        for (var index = 0; index < products.Length; index++)
        {
            var (product, visuals) = products[index];
            var card = ProductCard.Build(container, product, visuals, new(width, CardHeight),
                PlayerStore.RegisterProductAvailability(product), card => BuyProduct(card.ProductData));
            card.PinAt(Anchor.Bottom, size: new(width, CardHeight), offset: new(centreX + (index - (products.Length - 1) / 2f) * (width + CardGap), 24));
            card.UpdateAvailability();
            currentSpawnedProducts.Add(card);
        }

        if (Catalog.GetProductByID(offer.buyAllGameProductId ?? "") is not { enabled: true } bundle || currentSpawnedProducts.Count < 2)
            return;

        var button = container.AddActionButton(ButtonStyle.Primary, "", name: "buy all");
        button.PinAt(Anchor.Bottom, size: new(280, 52), offset: new(centreX, -8));
        button.FillButton(() => BuyProduct(bundle), $"{StringTables.Get(TextTables.Store, "buy_all")} {BuyButtonStore.GetPriceText(bundle)}");
    }

    void BuyProduct(ProductData product) => World.Scenes.Find<StoreBannersController>()?.OnPressBuyProduct(product);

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
            card.UpdateAvailability();

        // closes the popup if nothing is left to buy, for example because an earlier purchase has been delivered
        if (currentSpawnedProducts.TrueForAll(static card => !card.IsProductShown)
            && GameData.Pages.IsTopPopup(StorePageNames.Offer))
            Close();
    }

    void OnClosePopup()
    {
        // forgets the offer when its popup was closed, but not when another popup only covers it
        if (!GameData.Pages.popupStack.Contains(StorePageNames.Offer))
            currentData = null;
    }

    static void DestroyChildren(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
            child.Destroy();
    }
}
