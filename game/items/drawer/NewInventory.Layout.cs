namespace Vantor;

partial class NewInventory
{
    const float Height = 206;

    /// <summary>Builds a closed drawer at the lower edge of a screen, with its button.</summary>
    /// <param name="draggingParent">Above everything over which a cell is dragged.</param>
    public static NewInventory Build(SceneObject screen, SceneObject draggingParent, SorterItemsSettings settings)
    {
        var drawer = screen.Child("inventory").Filling();
        var (closed, open) = (Mark("closed", -Height - 20), Mark("open", 0));
        var panel = Mark("drawer", -Height - 20);
        panel.Add<Layer>();
        panel.Add<Shape>(static shape => shape.Style = Theme.Panel);
        var list = panel.DraggableItems(new(Texts.Base, "no_items"));
        list.Object.Filling(Theme.Gap);
        var button = drawer.IconButton(Style.Go, "inventory", size: 68, name: "inventory_button");
        button.Object.Pinned(new(1, 0), new(68), new(-Theme.Wide, Theme.Wide));
        var lift = panel.Add<MoveTransition>(move => (move.moveRefs, move.hasEntered, move.movementTime, move.tweenType) = ([closed, open], false, 0.28f, Ease.BackOut));
        var liftButton = button.Object.Add<MoveTransition>(move =>
            (move.moveRefs, move.hasEntered, move.movementTime) = ([ButtonMark("button_below", Theme.Wide), ButtonMark("button_above", Height + Theme.Wide)], false, 0.28f));
        var page = panel.Add<UIPage>(page => page.transitions = [lift, liftButton]);
        return drawer.Add<NewInventory>(one =>
        {
            (one.uiItemList, one.draggingParent, one.uiBasePage, one.sorterItemsSettings, one.onAwake) = (list, draggingParent, page, settings, true);
            (one.invetoryButton, one.invetoryButtonImage) = (button, button.Object.Find("picture")!.Get<Image>());
            (one.openInvetorySprite, one.closeInvetorySprite) = (Icons.Get("inventory"), Icons.Get("arrow_down"));
        });

        SceneObject Mark(string name, float y)
        {
            var mark = drawer.Child(name);
            (mark.Rect!.AnchorMin, mark.Rect.AnchorMax, mark.Rect.Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
            (mark.Rect.SizeDelta, mark.Rect.AnchoredPosition) = (new(-2 * Theme.Space, Height), new(0, y));
            return mark;
        }

        SceneObject ButtonMark(string name, float y) => drawer.Child(name).Pinned(new(1, 0), new(68), new(-Theme.Wide, y));
    }
}
