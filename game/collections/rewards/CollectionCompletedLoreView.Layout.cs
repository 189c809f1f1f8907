namespace Vantor.UI;

partial class CollectionCompletedLoreView
{
    const float PopupWidth = 800;

    public static CollectionCompletedLoreView Build(SceneObject parent)
    {
        var root = parent.AddChild("story of a collection").FillParent();
        return root.Add<CollectionCompletedLoreView>(view =>
        {
            // the title is the name of the collection, which is set when the view opens
            var dialog = root.AddDialogWithUntranslatedTitle(title: "", view.BuildContent, PopupWidth, view.Close);
            view.groupTransition = dialog;
            view.collectionName = CityPanelFactory.GetPanelTitleLabel(root);
        });
    }

    /// <summary>Builds the statue with the story beside it, then a row for the items, and a bar for the net worth.</summary>
    void BuildContent(SceneObject body)
    {
        var storyRow = body.AddRow(spacing: Theme.SpacingL).CentreChildrenVertically();
        collectionImage = storyRow.AddEmptyPicture(170);
        var lore = storyRow.AddEmptyText(Theme.Body with { FontSize = 22, LineHeightFactor = 1.35f });
        lore.Object.SetSize(grow: 1);

        var items = body.AddRow(spacing: Theme.SpacingS, name: "finds").SetSize(height: ItemCardFactory.SmallCardSize.Y);
        items.AlignChildren(Anchor.Centre);

        var networthBar = body.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        collectionPanelLoreComponent = body.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = networthBar;
            panel.collectionLoreText = lore;
            panel.contentItems = items;
            panel.itemCellPrefab = ItemListFactory.CellTemplate;
        });
    }
}
