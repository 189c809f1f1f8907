namespace Vantor;

partial class AuctionCollectView
{
    public static AuctionCollectView Build(SceneObject canvas)
    {
        AuctionCollectResults.Build(canvas);
        var home = canvas.Child("collect").Filling();
        return home.Add<AuctionCollectView>(view =>
        {
            view.controller = home.Add<AuctionCollectController>(controller => controller.view = view);
            var page = home.Child("page").Filling();
            view.messageHolder = page.Hint(new(Texts.Auction, "collect_hint"));
            view.collectAllButton = page.ActionButton(Style.Buy, new LocalizedText(Texts.Auction, "collect_all"), view.CollectAll, 260, 64, "collect all").OnEnter().Guarded(comesWithPage: false);
            view.collectAllButton.Object.Pinned(new(0.5f, 0), new(260, 64), new(0, 34));
            view.skipButton = page.ActionButton(Style.Quiet, new LocalizedText(Texts.Auction, "skip"), view.SkipCollect, 180, 54, "skip collect");
            view.skipButton.Object.Pinned(new(1, 0), new(180, 54), new(-Theme.Far, Theme.Far));
            var shown = page.Fading();
            view.collectPage = page.Add<UIPage>(one => one.transitions = [shown]);
            view.uiCanvasSafeArea = home.Child("cards").Filling(Theme.Gap);
            // keeps the cards below the total at the top of the screen
            view.uiCanvasSafeArea.Rect!.OffsetMax = new(-Theme.Gap, -136);
            view.barTransform = home.Child("bar").Pinned(new(0.5f, 1), new(10), new(-265, -68));
            view.junkText = home.Text(new LocalizedText(Texts.Auction, "only_junk"), Theme.OnPicture with { Size = 34 });
            view.junkText.Object.Pinned(new(0.5f), new(500, 50));
            view.junkText.Object.SetActive(false);
            view.unitResultsView = UnitResultsView.Build(home, view.CloseCollectResults);
            view.botThumb = UIBidderThumb.Build(home, -1, -1, "winner");
            view.botThumb.isKickPage = true;
            var seat = view.botThumb.Object.Parent!.Pinned(new(0, 0.5f), new(UIBidderThumb.Size), new(Theme.Far, 20));
            view.botDialog = UIAuctionDialogView.BuildBidder(seat, TailSide.Left);
            view.botDialog.Rect.At(new(1, 0.62f), new(4), new(6, 0));
            seat.SetActive(false);
        });
    }
}
