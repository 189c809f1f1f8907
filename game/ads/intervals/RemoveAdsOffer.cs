namespace Vantor;

/// <summary>A button on the city page that offers to remove the ads between screens.</summary>
public sealed class RemoveAdsOfferIcon : Component
{
    public GroupTransition transition = null!;

    static GlobalAdsData AdSettings => GameData.Get<SettingsGlobalAdsScriptable>().Data;

    /// <summary>True if the game can offer to remove the ads between screens: the settings allow this offer, there are such ads, and the player hasn't removed
    /// them yet.</summary>
    public static bool IsOfferAvailable =>
        AdSettings.globalInterstitialConfig is { offerRemoveAdsPurchase: true, active: true } && AdSettings.interstitialLocations.Count > 0
        && !GameData.Wallet.hasDisabledInterstitials;

    public static void AddOfferButton(SceneObject row)
    {
        // adds a parent object for the component that shows and hides the button, because components on a hidden object don't run
        var buttonParent = row.AddRow(spacing: 0, name: "no intervals").CentreChildrenVertically();
        var (button, picture, _) = buttonParent.AddTemporaryOfferButton("ticket", new(TextTables.Store, "no_intervals_word"),
            static () => Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName)));
        picture.Picture = Icons.GetPortrait("ware_interval_ticket");
        buttonParent.Add<RemoveAdsOfferIcon>(icon => icon.transition = button.Object.AddScaleTransition());
    }

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;

        var isShown = IsOfferAvailable && GameData.PlayerStatus.level >= AdSettings.GetLowestLevelForInterstitial();
        if (transition.hasEntered != isShown)
            transition.DoTween(isShown);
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
        var stage = row.AddChild("curtain").SetSize(StageWidth, ContentHeight);
        stage.AddBackground(curtainStyle);
        for (var number = 0; number < 7; number++)
            stage.AddChild("fold").PinAt(Anchor.Left, size: new(14, ContentHeight - 20), offset: new(16 + number * 37, 0)).AddBackground(curtainFoldStyle);
        var cricket = stage.AddCharacter(CharacterType.CRICKET, ExpressionType.HAPPY, ContentHeight - 30, CharacterSize.FULL).Object;
        cricket.PinAt(Anchor.Bottom, size: cricket.Rect!.SizeDelta, offset: new(0, 6)).LocalEulerAngles = new(0, 0, -9);
        row.AddColumn(column =>
        {
            column.AddFlexibleSpace();
            column.AddText(new LocalizedText(TextTables.Store, "no_intervals_text"),
                Theme.Heading with { FontSize = 21, Align = TextAlign.Centre, Wraps = true }).Object
                .SetSize(height: 120);
            column.AddText(new LocalizedText(TextTables.Store, "no_intervals_note"), Theme.Label with { Align = TextAlign.Centre, Wraps = true }).Object
                .SetSize(height: 46);
            offerButton = column.AddIAPButton(name: "no intervals");
            column.AddFlexibleSpace();
        }, Theme.SpacingS, name: "promise").SetSize(grow: 1);
    }

    void Fill()
    {
        if (RemoveAdsOfferIcon.IsOfferAvailable)
            offerButton.FillIAPButton(GameData.Get<SettingsGlobalAdsScriptable>().Data.globalInterstitialConfig.offerRemoveAdsStoreItemId,
                static _ => ClosePage());
        else
            ClosePage();
    }

    static void ClosePage() => Send(new TriggerClosePopup(closeAllPopups: true));
}
