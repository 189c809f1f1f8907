namespace Vantor;

partial class AuctionCollectView
{
    public static AuctionCollectView Build(SceneObject canvas)
    {
        AuctionCollectResults.Build(canvas);
        var root = canvas.AddChild("collect").FillParent();
        return root.Add<AuctionCollectView>(view =>
        {
            view.controller = root.Add<AuctionCollectController>(controller => controller.view = view);
            var page = root.AddChild("page").FillParent();
            view.messageHolder = page.AddHint(new(TextTables.Auction, "collect_hint"));
            view.collectAllButton = page.AddActionButton(ButtonStyle.Primary,
                new LocalizedText(TextTables.Auction, "collect_all"), view.CollectAll, 260, 64, "collect all")
                .PressOnEnterKey().AddAccidentalTapGuard(restartsWhenPageOpens: false);
            view.collectAllButton.PinAt(Anchor.Bottom, size: new(260, 64), offset: new(0, 34));
            view.skipButton = page.AddActionButton(ButtonStyle.Secondary,
                new LocalizedText(TextTables.Auction, "skip"), view.SkipCollect, 180, 54, "skip collect");
            view.skipButton.PinAt(Anchor.BottomRight, size: new(180, 54), offset: new(-Theme.SpacingXL, Theme.SpacingXL));
            var transition = page.AddFadeTransition();
            view.collectPage = page.Add<UIPage>(uiPage => uiPage.transitions = [transition]);
            view.uiCanvasSafeArea = root.AddChild("cards").FillParent(Theme.SpacingXS);

            // keeps the item cards below the total value at the top of the screen
            view.uiCanvasSafeArea.Rect!.OffsetMax = new(-Theme.SpacingXS, -136);
            view.barTransform = root.AddChild("bar").PinAt(Anchor.Top, size: new(10), offset: new(-265, -68));
            view.junkText = root.AddText(new LocalizedText(TextTables.Auction, "only_junk"), Theme.TextOnPicture with { FontSize = 34 });
            view.junkText.PinAt(Anchor.Centre, size: new(500, 50));
            view.junkText.Object.SetActive(false);
            view.unitResultsView = UnitResultsView.Build(root, view.CloseCollectResults);
            view.botThumb = UIBidderThumb.Build(root, -1, -1, "winner");
            view.botThumb.isKickPage = true;
            var winnerFrame = view.botThumb.Object.Parent!.PinAt(Anchor.Left, size: new(UIBidderThumb.PortraitSize), offset: new(Theme.SpacingXL, 20));
            view.botDialog = UIAuctionDialogView.BuildBidderBalloon(winnerFrame, SpeechBalloonTailSide.Left);
            view.botDialog.Rect.PlaceAtAnchor(new(1, 0.62f), new(4), new(6, 0));
            winnerFrame.SetActive(false);
        });
    }
}
