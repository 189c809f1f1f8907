namespace Vantor.UI;

/// <summary>A popup for one offer: its products, a suitable background, and a character who recommends them.</summary>
public sealed class OfferBanner : Component
{
    const string BACKGROUND_VISUAL_FORMAT = "offer_banner-{0}";
    const float PopupWidth = 900, PopupHeight = 520, SceneWidth = PopupWidth - 20, CharacterHeight = 400, CardHeight = 316, CardWidth = 270, CardGap = 16,
        IconSize = 64;

    /// <summary>The distance from the middle of the popup to the middle of the products, if a character stands to the left of them.</summary>
    const float OffsetBesideCharacter = 150;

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
    public SceneObject container = null!, themeIcons = null!;

    readonly List<ProductCard> currentSpawnedProducts = [];

    static StoreData Catalog => GameData.StoreSettings.storeData;

    static PlayerStoreData PlayerStore => GameData.Get<RuntimePlayerStoreScriptable>().Data;

    public OfferBannerData? currentData { get; private set; }

    /// <summary>Builds the popup as a page. Each time it opens, it shows the next offer.</summary>
    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("offer").FillParent();
        root.Add<OfferBanner>(banner =>
        {
            var page = banner.BuildDialog(root).ConvertToPage(StorePageNames.Offer);
            page.onEnterPage.Add(banner.InitializeBanner);
            page.onExitPage.Add(banner.ForgetClosedOffer);
        });

        // ConvertToPage has added this component
        return root.Get<UIPage>()!;
    }

    /// <summary>Builds a panel over a darkened screen. A tap outside the panel closes the popup, as the close button does.</summary>
    GroupTransition BuildDialog(SceneObject root)
    {
        var window = root.AddChild("window").FillParent();
        var darkOverlay = window.AddChild("veil").FillParent();
        darkOverlay.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        var panel = window.AddChild("panel").PinAt(Anchor.Centre, size: new(PopupWidth, PopupHeight));
        panel.Add<BoxGraphic>(static shape => shape.Style = frameStyle);
        BuildContent(panel);

        var closeButton = panel.AddCloseButton(Close);
        closeButton.PinAt(Anchor.TopRight, size: new(46, 48), offset: new(8, 10));
        OutsideTapCloser.AddTo(darkOverlay, closeButton.Click);

        return root.AddWindowTransition(window, panel, isPanelOpaque: true).AddWindowSounds();
    }

    static void Close() => Send(new TriggerClosePopup());

    /// <summary>Builds the parts of the popup from back to front. They are filled when an offer is shown.</summary>
    void BuildContent(SceneObject panel)
    {
        var sceneSize = new Vector2(SceneWidth, PopupHeight - 30);
        var scene = panel.AddChild("scene").PinAt(Anchor.Top, size: sceneSize, offset: new(0, -10));
        backgroundImage = scene.AddEmptyPicture(sceneSize);
        backgroundImage.FillParent();
        backgroundImage.Style = PictureStyle.Cover with { CornerRadius = 24 };

        themeIcons = scene.AddChild("theme").FillParent();
        BuildHeader(scene);

        character = scene.AddCharacter(CharacterType.MAYA, ExpressionType.NEUTRAL, CharacterHeight, CharacterSize.FULL);
        character.PinAt(Anchor.BottomLeft, size: character.Rect.SizeDelta, offset: new(44, -10));
        BuildAccountLabel(scene);
        container = scene.AddChild("products").FillParent();
    }

    /// <summary>Builds the label above the products that says how much money the player has for payments.</summary>
    void BuildAccountLabel(SceneObject scene)
    {
        (var label, accountText) = scene.AddAmountPill(icon: "practice_card", width: 380, name: "account");
        accountText.Style = Theme.TextOnGlass with { FontSize = 15, MinFontSize = 10 };
        label.PinAt(Anchor.Top, size: new(380, 38), offset: new(OffsetBesideCharacter, -98));
    }

    /// <summary>Builds the dark strip with the title, a line below it, and the time that is left.</summary>
    void BuildHeader(SceneObject scene)
    {
        const float textLeft = 26;
        var head = scene.AddChild("head").PinAt(Anchor.Top, size: new(SceneWidth, 92));
        head.AddBackground(headerStyle);

        var titleStyle = Theme.CreateTextOnColour(size: 32, outlineColour: Theme.CurtainNight.FillColour, TextAlign.Left) with { Wraps = false };
        txtTitle = head.AddEmptyText(titleStyle);
        txtTitle.PinAt(Anchor.TopLeft, size: new(PopupWidth - 240, 46), offset: new(textLeft, -6));
        txtSubTitle = head.AddEmptyText(Theme.TextOnGlass with { Align = TextAlign.Left });
        txtSubTitle.PinAt(Anchor.BottomLeft, size: new(PopupWidth - 90, 30), offset: new(textLeft, 12));

        // the time is to the right of the title, beside the close button
        var (timePill, timeText) = head.AddAmountPill("clock", width: 150, name: "time");
        timePill.PinAt(Anchor.TopRight, size: new(150, 38), offset: new(-56, -10));
        timer = timePill.Add<TimerUI>(timerUI => timerUI.timerText = timeText);
    }

    /// <summary>Called when the popup opens. Shows the next offer, or closes the popup if there is none.</summary>
    public void InitializeBanner()
    {
        // the popup also opens again after another one has covered it. It then keeps its offer
        currentData ??= StoreOfferQueue.Current.TakeNextOffer(IsAvailable);
        if (currentData is not { products.Count: > 0 } offer)
        {
            currentData = null;

            // closes the popup after this method, because the popup is still opening
            World.PostToMainThread(Close);
            return;
        }

        HelperCore.TriggerAudio(AudioList.STORE_OFFER);
        ShowOffer(offer);
    }

    static bool IsAvailable(OfferBannerData offer) => FindRules(offer)?.CheckAvailability() == true;

    /// <summary>Returns the rules that decide whether an offer is available; null if its group of products is unknown.</summary>
    static StoreRequirements? FindRules(OfferBannerData offer)
    {
        var group = Catalog.GetGroupByID(offer.groupId);
        return group is null ? null : OfferIcon.CreateOfferRules(group, PlayerStore);
    }

    void ShowOffer(OfferBannerData offer)
    {
        var visuals = offer.offerBannerConfig;
        var backgroundName = visuals.backgroundVisualStyle.ToString().ToLowerInvariant();
        backgroundImage.Picture = Icons.GetModelPicture(string.Format(CultureInfo.InvariantCulture, BACKGROUND_VISUAL_FORMAT, backgroundName));
        ShowTexts(offer);
        ShowThemeIcons(iconsByTheme[visuals.themeVisualStyle]);
        ShowProducts(offer);
        ShowCharacter(offer);
        ShowAccount();

        var endDate = FindRules(offer)?.GetEndDate();
        timer.Object.SetActive(endDate is not null);
        timer.SetTimer(endDate);
    }

    /// <summary>Shows how much money the player has, if one of the products is paid with money.</summary>
    void ShowAccount()
    {
        accountText.Content = IAPController.Instance.AccountBalanceText;
        var needsRealMoney = currentSpawnedProducts.Exists(static card => card.ProductData.productCostType == CurrencyType.REAL_MONEY);
        var accountPill = accountText.Object.Parent!;
        accountPill.SetActive(needsRealMoney);
    }

    /// <summary>Shows the title and the line below it. They come from the offer's settings, or otherwise from the game's texts.</summary>
    void ShowTexts(OfferBannerData offer)
    {
        if (offer.customLocalization is { Count: > 0 } customTexts)
        {
            var texts = HelperCore.FindLanguageEntry(customTexts, GameData.PlayerConfigs.languageCode ?? "");
            txtTitle.Content = texts.title ?? "";
            txtSubTitle.Content = texts.subTitle ?? "";
            return;
        }

        txtTitle.Content = StringTables.Get(TextTables.Store, offer.localizationTitleId ?? "");
        txtSubTitle.Content = GetSubtitle(offer);
    }

    /// <summary>Returns the line below the title. It can contain values of the offer's first product, such as an amount.</summary>
    static string GetSubtitle(OfferBannerData offer)
    {
        var subtitle = StringTables.Get(TextTables.Store, offer.localizationSubTitleId ?? "");
        var firstProduct = Catalog.GetProductByID(offer.products[0].gameProductId);
        object[] placeholderValues = firstProduct is null ? [] : ProductPresentation.GetDescriptionPlaceholderValues(firstProduct);
        return TextFormat.FillPlaceholders(subtitle, placeholderValues);
    }

    /// <summary>Shows the icons in turn at all positions around the products.</summary>
    void ShowThemeIcons(string[] iconNames)
    {
        DestroyChildren(themeIcons);
        if (iconNames.Length == 0)
            return;

        for (var index = 0; index < iconPlacements.Length; index++)
        {
            var (x, y, angle) = iconPlacements[index];
            var icon = themeIcons.AddIcon(iconNames[index % iconNames.Length], IconSize).Object;
            icon.PinAt(Anchor.Centre, size: new(IconSize), offset: new(x, y));
            icon.LocalEulerAngles = new(0, 0, angle);
        }
    }

    /// <summary>Adds a card for each product of the offer, side by side. Some offers also have a button that buys all products together.</summary>
    void ShowProducts(OfferBannerData offer)
    {
        DestroyChildren(container);
        currentSpawnedProducts.Clear();

        const float spaceForCards = PopupWidth - 120;
        var products = BaseStoreController.FindEnabledProducts(offer.products);
        var spaceForCard = spaceForCards / Math.Max(1, products.Count);
        var cardSize = new Vector2(MathF.Min(CardWidth, spaceForCard), CardHeight);

        var centreX = HasCharacter(offer) ? OffsetBesideCharacter : 0;
        for (var index = 0; index < products.Count; index++)
        {
            var cardsFromCentre = index - (products.Count - 1) / 2f;
            var x = centreX + cardsFromCentre * (cardSize.X + CardGap);
            AddProductCard(products[index].Product, products[index].Visuals, cardSize, x);
        }

        var allProductsTogether = Catalog.GetProductByID(offer.buyAllGameProductId ?? "");
        if (allProductsTogether is { enabled: true } && products.Count >= 2)
            AddBuyAllButton(allProductsTogether, centreX);
    }

    void AddProductCard(ProductData product, ProductVisualData visuals, Vector2 size, float x)
    {
        var availability = PlayerStore.RegisterProductAvailability(product);
        var card = ProductCard.Build(container, product, visuals, size, availability, onBuy: _ => BuyProduct(product));
        card.PinAt(Anchor.Bottom, size: size, offset: new(x, 24));
        card.UpdateAvailability();
        currentSpawnedProducts.Add(card);
    }

    /// <summary>Adds a button that buys all products of the offer together.</summary>
    /// <param name="bundle">The product that contains all others.</param>
    void AddBuyAllButton(ProductData bundle, float centreX)
    {
        var button = container.AddActionButton(ButtonStyle.Primary, "", name: "buy all");
        button.PinAt(Anchor.Bottom, size: new(280, 52), offset: new(centreX, -8));
        button.FillButton(() => BuyProduct(bundle), $"{StringTables.Get(TextTables.Store, "buy_all")} {BuyButtonStore.GetPriceText(bundle)}");
    }

    void BuyProduct(ProductData product) => World.Scenes.Find<StoreBannersController>()?.OnPressBuyProduct(product);

    /// <summary>Returns whether a character recommends the offer. Three or more products leave no space for a character.</summary>
    static bool HasCharacter(OfferBannerData offer) =>
        offer.offerBannerConfig.characterVisualStyle != StoreSettings.BannerCharacter.NONE && offer.products.Count < 3;

    void ShowCharacter(OfferBannerData offer)
    {
        character.Object.SetActive(HasCharacter(offer));
        if (!HasCharacter(offer))
            return;

        // both enumerations use the same names for the characters
        var characterName = offer.offerBannerConfig.characterVisualStyle.ToString();
        if (Enum.TryParse<CharacterType>(characterName, out var characterType))
            character.FillCharacter(characterType, ExpressionType.HAPPY).Forget();
    }

    protected override void OnStep()
    {
        // after a purchase, the popup is closed while the message about it still covers the offer
        ForgetClosedOffer();
        if (currentData is null)
            return;

        // checks the products only in every 15th frame
        if (!HelperCore.IsFrameToUpdate())
            return;

        foreach (var card in currentSpawnedProducts)
            card.UpdateAvailability();

        // closes the popup if nothing is left to buy, for example because an earlier purchase has been delivered
        var hasAnyProduct = currentSpawnedProducts.Exists(static card => card.IsProductShown);
        if (!hasAnyProduct && GameData.Pages.IsTopPopup(StorePageNames.Offer))
            Close();
    }

    /// <summary>Forgets the offer when its popup was closed, but not when another popup only covers it.</summary>
    void ForgetClosedOffer()
    {
        var isOpenOrCovered = GameData.Pages.popupStack.Contains(StorePageNames.Offer);
        if (!isOpenOrCovered)
            currentData = null;
    }

    static void DestroyChildren(SceneObject parent)
    {
        foreach (var child in parent.Children.ToArray())
            child.Destroy();
    }
}
