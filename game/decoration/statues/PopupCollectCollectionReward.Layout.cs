namespace Vantor.UI;

partial class PopupCollectCollectionReward
{
    const float PanelWidth = 640;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("monument reward").FillParent();
        var popup = root.Add<PopupCollectCollectionReward>(view =>
        {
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

    /// <summary>Builds the window with the open chest and the rewards.</summary>
    void BuildRewardWindow(SceneObject root)
    {
        var window = root.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.NightBackground);
        BuildBoxes(window.AddChild("boxes").FillParent());
        var firstPage = window.AddChild("first page").FillParent();
        BuildFirstPage(firstPage);
        rewardViewTransition = root.AddWindowTransition(window, firstPage);
    }

    /// <summary>Builds the panel with the closed chest, at the right of the monument.</summary>
    void BuildAnnouncement(SceneObject parent)
    {
        // an invisible background catches the taps beside the panel
        parent.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var panel = parent.AddPanel("", BuildAnnouncementContent, PanelWidth);
        panel.Rect!.PlaceAtAnchor(new(1, 0.5f), new(PanelWidth, 200), new(-Theme.SpacingXL, -Theme.SpacingM));
        collectionName = CityPanelFactory.GetPanelTitleLabel(panel);
        announcementTransition = parent.AddFadeTransition();
    }

    void BuildAnnouncementContent(SceneObject body)
    {
        var chestAndStory = body.AddRow(spacing: Theme.SpacingL, name: "chest and story").CentreChildrenVertically();
        var chest = chestAndStory.AddChild("chest").SetSize(150, 150);
        chest.AddIcon("glow", 210).PinAt(Anchor.Centre, size: new(210));
        mysteryBoxIcon = chest.AddEmptyPicture(140);
        mysteryBoxIcon.FillParent();

        var storyText = chestAndStory.AddEmptyText(Theme.Body with { FontSize = 19, LineHeightFactor = 1.25f });
        collectionPanelLoreComponent = StatuePopupElementFactory.AddCollectionLore(body, storyText, itemCardWidth: ItemCardFactory.SmallCardSize.X * 0.8f);

        openButton = body.AddActionButton(ButtonStyle.Accent, DecorationTexts.GetLocalizedText("open_chest"), CollectRewards, name: "open chest");
        openButton.PressOnEnterKey().PressOnBackKey();
    }
}
