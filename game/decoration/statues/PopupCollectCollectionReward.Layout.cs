namespace Vantor.UI;

partial class PopupCollectCollectionReward
{
    const float Width = 640;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("reward of a great collection").Filling();
        var popup = home.Add<PopupCollectCollectionReward>(view =>
        {
            view.presentItemsSeparately = true;
            view.BuildAnnouncement(home.Child("announcement").Filling());
            var window = home.Child("window").Filling();
            window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Night);
            view.FillBoxes(window.Child("boxes").Filling());
            view.FillPage(window.Child("first page").Filling());
            view.rewardViewTransition = home.Appearing(window, window.Find("first page")!);
        });
        return home.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPages.CollectReward];
            page.onEnterPage.Add(popup.Fill);
        });
    }

    void BuildAnnouncement(SceneObject place)
    {
        // an invisible shape takes the taps beside the panel
        place.Add<Shape>(static shape => shape.Style = Theme.Bare);
        var panel = place.Panel("", body =>
        {
            var top = body.Row(null, Theme.Wide, name: "chest and story").Centred();
            var chest = top.Child("chest").Sized(150, 150);
            chest.Icon("glow", 210).Object.Pinned(new(0.5f), new(210));
            mysteryBoxIcon = chest.Picture(null, 140);
            mysteryBoxIcon.Object.Filling();
            collectionPanelLoreComponent = DecorationParts.Lore(body, top.Text("", Theme.Body with { Size = 19, LineHeight = 1.25f }), ItemCards.CellSize.X * 0.8f);
            openButton = body.ActionButton(Style.Go, DecorationTexts.Of("open_chest"), CollectRewards, name: "open chest").OnEnter().OnBack();
        }, Width);
        panel.Rect!.At(new(1, 0.5f), new(Width, 200), new(-Theme.Far, -Theme.Room));
        collectionName = panel.Find("title")!.Get<Text>()!;
        announcement = place.Fading();
    }
}
