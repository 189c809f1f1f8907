namespace Vantor.UI;

partial class PopupCollectCollectionReward
{
    const float Width = 640;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("reward of a great collection").FillParent();
        var popup = root.Add<PopupCollectCollectionReward>(view =>
        {
            view.presentItemsSeparately = true;
            view.BuildAnnouncement(root.Child("announcement").FillParent());
            var window = root.Child("window").FillParent();
            window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Night);
            view.FillBoxes(window.Child("boxes").FillParent());
            view.FillPage(window.Child("first page").FillParent());
            view.rewardViewTransition = root.AddWindowTransition(window, window.Find("first page")!);
        });
        return root.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPages.CollectReward];
            page.onEnterPage.Add(popup.Fill);
        });
    }

    void BuildAnnouncement(SceneObject parent)
    {
        // an invisible background catches the taps beside the panel
        parent.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var panel = parent.Panel("", body =>
        {
            var top = body.Row(null, Theme.SpacingL, name: "chest and story").CentreChildren();
            var chest = top.Child("chest").SetSize(150, 150);
            chest.Icon("glow", 210).Object.PinAt(new(0.5f), new(210));
            mysteryBoxIcon = chest.Picture(null, 140);
            mysteryBoxIcon.Object.FillParent();
            collectionPanelLoreComponent = StatuePopupParts.CollectionStory(body,
                top.Text("", Theme.Body with { Size = 19, LineHeight = 1.25f }), ItemCardFactory.CellSize.X * 0.8f);
            openButton = body.ActionButton(ButtonStyle.Go, DecorationTexts.Of("open_chest"), CollectRewards, name: "open chest")
                .PressOnEnter().PressOnBackKey();
        }, Width);
        panel.Rect!.PlaceAt(new(1, 0.5f), new(Width, 200), new(-Theme.SpacingXL, -Theme.SpacingM));
        collectionName = panel.Find("title")!.Get<Text>()!;
        announcement = parent.AddFadeTransition();
    }
}
