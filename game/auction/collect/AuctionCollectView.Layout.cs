namespace Vantor;

partial class AuctionCollectView
{
    public static AuctionCollectView Build(SceneObject canvas)
    {
        // this panel shows the value of the collected items. The other components find it through resultsGroup
        AuctionCollectResults.Build(canvas);

        var root = canvas.AddChild("collect").FillParent();
        return root.Add<AuctionCollectView>(view =>
        {
            view.controller = root.Add<AuctionCollectController>(controller => controller.view = view);
            view.BuildPage(root.AddChild("page").FillParent());
            view.BuildItemCardArea(root);
            view.BuildJunkText(root);
            view.unitResultsView = UnitResultsView.Build(root, view.CloseCollectResults);
            view.BuildRivalPortrait(root);
        });
    }

    /// <summary>Builds the page with the hint and the buttons for the player.</summary>
    void BuildPage(SceneObject page)
    {
        messageHolder = page.AddHint(new(TextTables.Auction, "collect_hint"));

        var collectAllLabel = new LocalizedText(TextTables.Auction, "collect_all");
        collectAllButton = page.AddActionButton(ButtonStyle.Primary, collectAllLabel, CollectAll, name: "collect all");
        collectAllButton.PressOnEnterKey().AddAccidentalTapGuard(restartsWhenPageOpens: false);
        collectAllButton.PinAt(Anchor.Bottom, size: new(260, 64), offset: new(0, 34));

        var skipLabel = new LocalizedText(TextTables.Auction, "skip");
        skipButton = page.AddActionButton(ButtonStyle.Secondary, skipLabel, SkipCollect, name: "skip collect");
        skipButton.PinAt(Anchor.BottomRight, size: new(180, 54), offset: new(-Theme.SpacingXL, Theme.SpacingXL));

        var transition = page.AddFadeTransition();
        collectPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
    }

    /// <summary>Builds the area in which the cards of collected items appear, and the point to which they fly.</summary>
    void BuildItemCardArea(SceneObject root)
    {
        uiCanvasSafeArea = root.AddChild("cards").FillParent(Theme.SpacingXS);

        // keeps the item cards below the total value at the top of the screen
        uiCanvasSafeArea.Rect!.OffsetMax = new(-Theme.SpacingXS, -136);
        barTransform = root.AddChild("bar").PinAt(Anchor.Top, size: new(10), offset: new(-235, -68));
    }

    void BuildJunkText(SceneObject root)
    {
        var sign = root.AddChild("junk").PinAt(Anchor.Bottom, size: new(460, 64));
        sign.AddBackground(Theme.Pill);
        sign.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        junkText = sign.AddText(new LocalizedText(TextTables.Auction, "only_junk"), Theme.TextOnGlass with { FontSize = 30 });
        junkText.FillParent(Theme.SpacingM);
        sign.SetActive(false);
    }

    /// <summary>Builds the portrait of the rival who has won the storage unit, with a speech balloon on each side. It is hidden at first.</summary>
    void BuildRivalPortrait(SceneObject root)
    {
        // the portrait gets the index of a rival when this rival has won
        const int noRivalYet = -1;
        botThumb = UIBidderThumb.Build(root, bidderIndex: noRivalYet, exitDirection: -1, "winner");
        botThumb.IsOnlyPicture = true;

        var portraitFrame = botThumb.Object.Parent!;
        balloonAbove = UIAuctionDialogView.BuildBidderBalloon(portraitFrame, SpeechBalloonTailSide.Down);
        balloonOnLeft = UIAuctionDialogView.BuildBidderBalloon(portraitFrame, SpeechBalloonTailSide.Right);
        balloonOnLeft.PlaceBesidePortrait();
        botDialog = balloonAbove;

        // the sign moves together with the portrait
        var buyerSign = botThumb.Object.AddChild("buyer").PinAt(Anchor.Bottom, size: new(170, 34), offset: new(0, -44));
        buyerSign.AddBackground(Theme.Pill);
        buyerText = buyerSign.AddEmptyText(Theme.TextOnGlass);
        buyerText.FillParent(Theme.SpacingXS);

        // the portrait appears when a rival has won
        botThumb.moveTransition!.SetState(false);
        portraitFrame.SetActive(false);
    }
}
