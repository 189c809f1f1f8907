namespace Vantor;

/// <summary>A button on the city page that offers to remove the ads between screens.</summary>
public sealed class RemoveAdsOfferIcon : Component
{
    public GroupTransition transition = null!;

    static GlobalAdsData Rules => DataContainers.Get<SettingsGlobalAdsScriptable>().Data;

    /// <summary>True if there are ads between screens and the player hasn't removed them.</summary>
    public static bool IsAvailable => Rules.globalInterstitialConfig is { offerRemoveAdsPurchase: true, active: true } && Rules.interstitialLocations.Count > 0
        && !DataContainers.Get<RuntimePlayerWalletScriptable>().Data.hasDisabledInterstitials;

    public static void Build(SceneObject row)
    {
        // creates a parent that stays active while the button is hidden, so that its component can show the button again
        var buttonParent = row.Row(null, 0, name: "no intervals").CentreChildren();
        var (button, picture, _) = buttonParent.TemporaryButton("ticket", new(Texts.Store, "no_intervals_word"),
            static () => Send(new TriggerOpenPopup(RemoveAdsOfferPopup.PageName)));
        picture.Picture = Icons.Portrait("ware_interval_ticket");
        buttonParent.Add<RemoveAdsOfferIcon>(icon => icon.transition = button.Object.AddScaleTransition());
    }

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isShown = IsAvailable && DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level >= Rules.GetLowestLevelForInterstitial();
        if (transition.hasEntered != isShown)
            transition.DoTween(isShown);
    }
}

/// <summary>The popup in which the player can buy the removal of ads between screens.</summary>
public sealed class RemoveAdsOfferPopup : Component
{
    public const string PageName = "IN_REMOVE_ADS_OFFER";

    const float Width = 720, StageWidth = 270, Height = 300;

    static readonly BoxStyle cloth = new() { Fill = Colour.FromHex("D8392F"), FillBelow = Colour.FromHex("A5221F"), Radius = 18 },
        fold = new() { Fill = Colour.FromHex("8E1A1A55"), FillBelow = Colour.FromHex("6E101033") };

    public IAPButton offerButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("no intervals").FillParent();
        var popup = root.Add<RemoveAdsOfferPopup>();
        var page = root.Dialog(new(Texts.Store, "no_intervals_title"), popup.FillPanel, Width, ClosePage).AsPage(PageName);
        page.onEnterPage.Add(popup.Fill);
        return page;
    }

    void FillPanel(SceneObject panel)
    {
        var row = panel.Row(null, Theme.SpacingL, name: "stage").SetSize(height: Height);
        var stage = row.Child("curtain").SetSize(StageWidth, Height);
        stage.AddBackground(cloth);
        for (var number = 0; number < 7; number++)
            stage.Child("fold").PinAt(new(0, 0.5f), new(14, Height - 20), new(16 + number * 37, 0)).AddBackground(fold);
        var cricket = stage.Person(CharacterType.CRICKET, ExpressionType.HAPPY, Height - 30, CharacterSize.FULL).Object;
        cricket.PinAt(new(0.5f, 0), cricket.Rect!.SizeDelta, new(0, 6)).LocalAngles = new(0, 0, -9);
        row.Column(column =>
        {
            column.FlexibleSpace();
            column.Text(new LocalizedText(Texts.Store, "no_intervals_text"), Theme.Heading with { Size = 21, Align = TextAlign.Centre, Wraps = true }).Object
                .SetSize(height: 120);
            column.Text(new LocalizedText(Texts.Store, "no_intervals_note"), Theme.Label with { Align = TextAlign.Centre, Wraps = true }).Object
                .SetSize(height: 46);
            offerButton = column.IAPButton(name: "no intervals");
            column.FlexibleSpace();
        }, Theme.SpacingS, name: "promise").SetSize(grow: 1);
    }

    void Fill()
    {
        if (RemoveAdsOfferIcon.IsAvailable)
            offerButton.FillIAPButton(DataContainers.Get<SettingsGlobalAdsScriptable>().Data.globalInterstitialConfig.offerRemoveAdsStoreItemId,
                static _ => ClosePage());
        else
            ClosePage();
    }

    static void ClosePage() => Send(new TriggerClosePopup(closeAllPopups: true));
}
