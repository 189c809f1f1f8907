namespace Vantor.UI;

partial class SlotCollection
{
    const float Below = 40, Button = 48;

    public static SlotCollection Build(SceneObject parent)
    {
        var size = ItemCards.CellSize;
        var home = parent.Child("slot").Sized(size.X, size.Y + Below);
        home.Add<Layer>();
        return home.Add<SlotCollection>(slot =>
        {
            var place = home.Child("place").Pinned(new(0.5f, 1), size);
            slot.itemCellAdded = Cell(place, isGrey: false);
            slot.itemCellEmpty = Cell(place, isGrey: true);
            slot.itemNetworth = home.Text("", Theme.CardName with { Size = 16, Wraps = false });
            slot.itemNetworth.Object.Pinned(new(0.5f, 0), new(size.X, 28));
            slot.floatingPosition = home.Child("words").Pinned(new(0.5f, 1), default);
            var balloon = home.Child("missing").Pinned(new(0.5f, 1), new(54), new(0, 40));
            balloon.Add<Shape>(static shape => shape.Style = Theme.Disc);
            slot.itemIcon = balloon.Picture(Icons.Get("question"), 36);
            slot.itemIcon.Object.Pinned(new(0.5f), new(36));
            slot.balloonGroup = balloon.Popping();
            slot.addItemObj = home.IconButton(Style.Buy, "plus", slot.OnClickToAdd, Button, "add").Object.Pinned(new(1, 1), new(Button), new(10, 10));
        });
    }

    static ItemCell Cell(SceneObject place, bool isGrey)
    {
        var cell = ItemCell.Create(ItemLists.Cell, place);
        cell.Object.Filling();
        cell.ShowFace(true);
        cell.ToggleMaterialState(!isGrey);
        return cell;
    }
}
