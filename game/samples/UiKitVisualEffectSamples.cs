using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with decorations on the sample page of the interface kit.</summary>
static class UiKitVisualEffectSamples
{
    public static void Build(SceneObject panel)
    {
        var stage = panel.AddChild("stage").SetSize(height: 130);
        stage.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
        stage.Add<ClipMask>();
        stage.AddMovingPattern("star", new(9, 2.2f), new(1, 1, 1, 0.35f));
        var vignette = stage.AddVignette();
        panel.AddSlider(0, value => vignette.SetIntensity(value));

        var row = panel.AddRow().CentreChildrenVertically();
        // the switch makes the first card grey
        var cardSize = new Vector2(96, 112);
        var card = row.AddCard(Theme.NeutralEdge, cardSize, static card => AddItemPicture(card, "table_radio"));
        var cardGraphics = card.Add<MaskableGraphicGroup>();
        row.AddToggle(GetUiKitText("in_stock"), true, cardGraphics.SetActiveGraphic);
        row.AddPictureButton(cardSize, static card => AddItemPicture(card, "royal_crown"), () => stage.PlayRingEffect(stage.Position, Theme.Orange));

        AddItemTabs(panel);
    }

    static void AddItemPicture(SceneObject card, string pictureName) =>
        card.AddPicture(Icons.GetPortrait(pictureName), 84).PinAt(Anchor.Centre, size: new(84), offset: new(0, 2));

    /// <summary>Creates a row of tabs, each with the picture of one item. Below them, the selected item turns as a 3D model.</summary>
    static void AddItemTabs(SceneObject panel)
    {
        var items = GameData.Items.items;
        var tabs = panel.AddItemTabs(5);
        var model = panel.AddSunkenPanel(height: 170).AddTurningItemModel(160);
        model.PinAt(Anchor.Centre, size: new(160));
        for (var index = 0; index < tabs.tabs.Count; index++)
            ((TabItemIcon)tabs.tabs[index]).LoadIcon(items[index * 7].Data, hideItem: index == 3).Forget();
        tabs.onSelectTabChange.Add(tab => model.LoadItem3D(items[tabs.GetTabIndex(tab) * 7].Data.id).Forget());
    }
}
