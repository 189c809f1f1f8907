namespace Vantor.UI;

partial class CollectionCompletedLoreView
{
    const float Width = 800;

    public static CollectionCompletedLoreView Build(SceneObject parent)
    {
        var root = parent.Child("story of a collection").FillParent();
        return root.Add<CollectionCompletedLoreView>(view =>
        {
            view.groupTransition = (GroupTransition)root.PlainDialog("", view.BuildContent, Width, view.Close);
            view.collectionName = root.Find("title")!.Get<Text>()!;
        });
    }

    void BuildContent(SceneObject body)
    {
        Text lore = null!;
        body.Row(row =>
        {
            collectionImage = row.Picture(null, 170);
            lore = row.Text("", Theme.Body with { Size = 22, LineHeight = 1.35f });
            lore.Object.SetSize(grow: 1);
        }, Theme.SpacingL).CentreChildren();
        var items = body.Row(null, Theme.SpacingS, name: "finds").SetSize(height: ItemCardFactory.CellSize.Y);
        items.Get<RowLayout>()!.Alignment = new(0.5f);
        items.Get<RowLayout>()!.StretchesChildren = false;
        var networthBar = body.ValueBar(Theme.Green, Theme.GreenBelow);
        collectionPanelLoreComponent = body.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = networthBar;
            panel.collectionLoreText = lore;
            panel.contentItems = items;
            panel.itemCellPrefab = ItemListFactory.Cell;
        });
    }
}
