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
        panel.AddRow(row =>
        {
            var card = row.AddCard(Theme.NeutralEdge, new(96, 112),
                static card => card.AddPicture(Icons.GetPortrait("table_radio"), 84).Object.PinAt(Anchor.Centre, size: new(84), offset: new(0, 2)));
            var group = card.Add<MaskableGraphicGroup>();
            row.AddToggle(GetUiKitText("in_stock"), true, group.SetActiveGraphic);
            Button crown = null!;
            crown = row.AddPictureButton(new(96, 112),
                static card => card.AddPicture(Icons.GetPortrait("royal_crown"), 84).Object.PinAt(Anchor.Centre, size: new(84), offset: new(0, 2)),
                () => stage.PlayRingEffect(stage.Position, Theme.Orange));
        }).CentreChildrenVertically();
        AddItemTabs(panel);
    }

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
