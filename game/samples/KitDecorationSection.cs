using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with decorations on the sample page of the interface kit.</summary>
static class KitDecorationSection
{
    public static void Build(SceneObject panel)
    {
        var stage = panel.Child("stage").SetSize(height: 130);
        stage.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
        stage.Add<Mask>();
        stage.Pattern("star", new(9, 2.2f), new(1, 1, 1, 0.35f));
        var vignette = stage.Vignette();
        panel.Slider(0, value => vignette.SetIntensity(value));
        panel.Row(row =>
        {
            var card = row.Card(Theme.QuietEdge, new(96, 112),
                static card => card.Picture(Icons.Portrait("table_radio"), 84).Object.PinAt(new(0.5f), new(84), new(0, 2)));
            var group = card.Add<MaskableGraphicGroup>();
            row.Toggle(Say("in_stock"), true, group.SetActiveGraphic);
            Button crown = null!;
            crown = row.PictureButton(new(96, 112), static card => card.Picture(Icons.Portrait("royal_crown"), 84).Object.PinAt(new(0.5f), new(84), new(0, 2)),
                () => stage.ShowRing(stage.Position, Theme.Orange));
        }).CentreChildren();
        Items(panel);
    }

    /// <summary>Creates tabs with item pictures. The selected item is shown as a turning model.</summary>
    static void Items(SceneObject panel)
    {
        var items = DataContainers.Get<DatabaseItemsScriptable>().items;
        var tabs = panel.ItemTabs(5);
        var model = panel.SunkenPanel(height: 170).ItemModel(160);
        model.Object.PinAt(new(0.5f), new(160));
        for (var index = 0; index < tabs.tabs.Count; index++)
            ((TabItemIcon)tabs.tabs[index]).LoadIcon(items[index * 7].Data, hideItem: index == 3).Forget();
        tabs.onSelectTabChange.Add(tab => model.LoadItem3D(items[tabs.GetTabIndex(tab) * 7].Data.id).Forget());
    }
}
