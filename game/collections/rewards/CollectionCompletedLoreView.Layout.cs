namespace Vantor.UI;

partial class CollectionCompletedLoreView
{
    const float Width = 800;

    public static CollectionCompletedLoreView Build(SceneObject layer)
    {
        var home = layer.Child("story of a collection").Filling();
        return home.Add<CollectionCompletedLoreView>(view =>
        {
            view.groupTransition = (GroupTransition)home.PlainDialog("", view.Fill, Width, view.Close);
            view.collectionName = home.Find("title")!.Get<Text>()!;
        });
    }

    void Fill(SceneObject body)
    {
        Text lore = null!;
        body.Row(row =>
        {
            collectionImage = row.Picture(null, 170);
            lore = row.Text("", Theme.Body with { Size = 22, LineHeight = 1.35f });
            lore.Object.Sized(grow: 1);
        }, Theme.Wide).Centred();
        var finds = body.Row(null, Theme.Space, name: "finds").Sized(height: ItemCards.CellSize.Y);
        finds.Get<RowGroup>()!.Alignment = new(0.5f);
        finds.Get<RowGroup>()!.Stretches = false;
        var worth = body.ValueBar(Theme.Green, Theme.GreenBelow);
        collectionPanelLoreComponent = body.Add<CollectionPanelLoreComponent>(panel =>
        {
            panel.networthBar = worth;
            panel.collectionLoreText = lore;
            panel.contentItems = finds;
            panel.itemCellPrefab = ItemLists.Cell;
        });
    }
}
