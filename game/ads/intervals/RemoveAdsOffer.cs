namespace Vantor;

/// <summary>A button on the city page that offers to remove the ads between screens.</summary>
public sealed class RemoveAdsOfferIcon : Component
{
    public GroupTransition transition = null!;

    static GlobalAdsData AdSettings => GameData.Get<SettingsGlobalAdsScriptable>().Data;

    /// <summary>True if the game can offer to remove the ads between screens: the settings allow this offer, there are such ads, and the player hasn't removed
    /// them yet.</summary>
    public static bool IsOfferAvailable
    {
        get
        {
            var config = AdSettings.globalInterstitialConfig;
            var hasAdsBetweenScreens = config.active && AdSettings.interstitialLocations.Count > 0;
            return hasAdsBetweenScreens && config.offerRemoveAdsPurchase && !GameData.Wallet.hasDisabledInterstitials;
        }
    }

    static bool HasReachedLevelWithAds => GameData.PlayerStatus.level >= AdSettings.GetLowestLevelForInterstitial();

    /// <summary>Adds the button. The game's texts call the ads between screens "intervals".</summary>
    public static void AddOfferButton(SceneObject row)
    {
        var buttonParent = row.AddRow(spacing: 0, name: "no intervals").CentreChildrenVertically();
        var label = new LocalizedText(TextTables.Store, "no_intervals_word");

        // this offer doesn't end, so the third returned object, a text for the time left, stays empty
        var (button, picture, _) = buttonParent.AddTemporaryOfferButton("ticket", label, OpenOffer);
        picture.Picture = Icons.GetModelPicture("ware_interval_ticket");

        // this component shows and hides the button; it belongs to the parent, because components on a hidden object don't run
        buttonParent.Add<RemoveAdsOfferIcon>(icon => icon.transition = button.Object.AddScaleTransition());

        static void OpenOffer() => Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName));
    }

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;

        var mustBeVisible = IsOfferAvailable && HasReachedLevelWithAds;
        var isVisible = transition.hasEntered;
        if (isVisible != mustBeVisible)
            transition.DoTween(mustBeVisible);
    }
}

/// <summary>The popup in which the player can buy the removal of ads between screens.</summary>
public sealed class RemoveAdsOfferPopup : Component
{
    public const string PageName = "IN_REMOVE_ADS_OFFER";

    const float PopupWidth = 720, StageWidth = 270, ContentHeight = 300;

    static readonly BoxStyle curtainStyle = new() { FillColour = Colour.FromHex("D8392F"), GradientBottomColour = Colour.FromHex("A5221F"), CornerRadius = 18 },
        curtainFoldStyle = new() { FillColour = Colour.FromHex("8E1A1A55"), GradientBottomColour = Colour.FromHex("6E101033") };

    public IAPButton offerButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("no intervals").FillParent();
        var popup = root.Add<RemoveAdsOfferPopup>();
        var page = root.AddDialog(new(TextTables.Store, "no_intervals_title"), popup.BuildContent, PopupWidth, ClosePage).ConvertToPage(PageName);
        page.onEnterPage.Add(popup.Fill);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        var row = panel.AddRow(spacing: Theme.SpacingL, name: "stage").SetSize(height: ContentHeight);
        AddCharacterWithCurtain(row);
        row.AddColumn(BuildOffer, Theme.SpacingS, name: "offer").SetSize(grow: 1);
    }

    /// <summary>Adds the character Cricket in front of a theatre curtain, because the game's ads are puppet plays.</summary>
    static void AddCharacterWithCurtain(SceneObject row)
    {
        const int FoldCount = 7, FirstFoldX = 16, FoldDistance = 37;
        var curtain = row.AddChild("curtain").SetSize(StageWidth, ContentHeight);
        curtain.AddBackground(curtainStyle);
        for (var fold = 0; fold < FoldCount; fold++)
        {
            var x = FirstFoldX + fold * FoldDistance;
            curtain.AddChild("fold").PinAt(Anchor.Left, size: new(14, ContentHeight - 20), offset: new(x, 0)).AddBackground(curtainFoldStyle);
        }

        var cricket = curtain.AddCharacter(CharacterType.CRICKET, ExpressionType.HAPPY, ContentHeight - 30, CharacterSize.FULL).Object;
        cricket.PinAt(Anchor.Bottom, size: cricket.Rect!.SizeDelta, offset: new(0, 6));
        cricket.LocalEulerAngles = new(0, 0, -9);
    }

    /// <summary>Builds the text of the offer, a note and the buy button, in the middle between the upper and the lower edge.</summary>
    void BuildOffer(SceneObject column)
    {
        column.AddFlexibleSpace();

        var offerStyle = Theme.Heading with { FontSize = 21, Align = TextAlign.Centre, Wraps = true };
        column.AddText(new LocalizedText(TextTables.Store, "no_intervals_text"), offerStyle).Object.SetSize(height: 120);
        var noteStyle = Theme.Label with { Align = TextAlign.Centre, Wraps = true };
        column.AddText(new LocalizedText(TextTables.Store, "no_intervals_note"), noteStyle).Object.SetSize(height: 46);
        offerButton = column.AddIAPButton(name: "no intervals");

        column.AddFlexibleSpace();
    }

    /// <summary>Prepares the buy button each time the popup opens. Closes the popup if the player has bought the product already.</summary>
    void Fill()
    {
        if (!RemoveAdsOfferIcon.IsOfferAvailable)
        {
            ClosePage();
            return;
        }

        var productId = GameData.Get<SettingsGlobalAdsScriptable>().Data.globalInterstitialConfig.offerRemoveAdsStoreItemId;
        offerButton.FillIAPButton(productId, onBuySuccessCallback: static _ => ClosePage());
    }

    static void ClosePage() => Send(new TriggerClosePopup(closeAllPopups: true));
}
