namespace Vantor.UI;

partial class PopupCollectCollectionReward
{
    const float PanelWidth = 640;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("monument reward").FillParent();
        var popup = root.Add<PopupCollectCollectionReward>(view =>
        {
            // shows the items in the chest one after another
            view.presentItemsSeparately = true;
            view.BuildAnnouncement(root.AddChild("announcement").FillParent());
            view.BuildRewardWindow(root);
        });
        return root.Add<UIPage>(page =>
        {
            page.showOn = [DecorationPageNames.MonumentReward];
            page.onEnterPage.Add(popup.Fill);
        });
    }

    /// <summary>Builds the window that shows how the chest opens, and then the rewards.</summary>
    void BuildRewardWindow(SceneObject root)
    {
        var window = root.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);

        // adds the models of all chests, of which one is shown
        BuildBoxes(window.AddChild("boxes").FillParent());

        var gains = BuildRewardsPage(window.AddChild("rewards page").FillParent());
        rewardViewTransition = root.AddWindowTransition(fadingWindow: window, growingPanel: gains);
    }

    /// <summary>Builds the panel with the closed chest, at the right of the monument.</summary>
    void BuildAnnouncement(SceneObject parent)
    {
        // an invisible background catches the taps beside the panel
        parent.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        (_, collectionName) = StatuePopupElementFactory.AddPanelBesideBuilding(parent, BuildAnnouncementContent, PanelWidth,
            verticalOffset: -Theme.SpacingM);
        announcementTransition = parent.AddFadeTransition();
    }

    /// <summary>Builds the content of the panel: the closed chest beside the collection's story, the items, and the button that opens the chest.</summary>
    void BuildAnnouncementContent(SceneObject body)
    {
        var chestAndStory = body.AddRow(spacing: Theme.SpacingL, name: "chest and story").CentreChildrenVertically();
        AddClosedChest(chestAndStory);
        var storyText = chestAndStory.AddEmptyText(Theme.Body with { FontSize = 19, LineHeightFactor = 1.25f });
        var itemCardWidth = ItemCardFactory.SmallCardSize.X * 0.8f;
        collectionPanelLoreComponent = StatuePopupElementFactory.AddCollectionLore(body, storyText, itemCardWidth);

        openButton = body.AddActionButton(ButtonStyle.Accent, DecorationTexts.GetLocalizedText("open_chest"), CollectRewards, name: "open chest");
        openButton.PressOnEnterKey().PressOnBackKey();
    }

    /// <summary>Adds the picture of the closed chest, in front of a glow that is larger than the chest.</summary>
    void AddClosedChest(SceneObject row)
    {
        var chest = row.AddChild("chest").SetSize(150, 150);
        chest.AddIcon("glow", 210).PinAt(Anchor.Centre, size: new(210));
        mysteryBoxIcon = chest.AddEmptyPicture(140);
        mysteryBoxIcon.FillParent();
    }
}
