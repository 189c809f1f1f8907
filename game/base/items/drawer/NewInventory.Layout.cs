namespace Vantor;

partial class NewInventory
{
    const float Height = 206, ButtonSize = 68, LeastWidth = 380, BesideCards = 2 * Theme.Gap + Theme.Room + ButtonSize;

    /// <summary>Creates a closed drawer at the bottom of the screen, and its button.</summary>
    /// <param name="draggingParent">The parent of a cell while it is dragged. It must lie above all slots.</param>
    /// <param name="nothing">The text of an empty list. If it is set, items that the settings don't accept are left out.</param>
    /// <param name="cell">The template of the cells. Null for the default one.</param>
    public static NewInventory Build(SceneObject screen, SceneObject draggingParent, SorterItemsSettings settings, LocalizedText? nothing = null, Template<ItemCell>? cell = null)
    {
        var drawer = screen.Child("inventory").Filling();
        var (closed, open) = (Mark("closed", -Height - 20), Mark("open", 0));
        var panel = Mark("drawer", -Height - 20);
        panel.Add<Layer>();
        panel.Add<Shape>(static shape => shape.Style = Theme.Panel);
        var list = panel.DraggableItems(nothing ?? new(Texts.Base, "no_items"));
        list.Object.Filling(Theme.Gap);
        list.Rect.OffsetMax = new(-Theme.Wide - ButtonSize, -Theme.Gap);
        list.emptySlotText!.Rect!.OffsetMax = list.Rect.OffsetMax;
        list.itemPrefab = cell ?? list.itemPrefab;
        var button = drawer.IconButton(Style.Go, "inventory", size: ButtonSize, name: "inventory_button");
        button.Object.Pinned(new(1, 0), new(ButtonSize), new(-Theme.Wide, Theme.Wide));
        var lift = panel.Add<MoveTransition>(move =>
        {
            move.moveRefs = [closed, open];
            move.hasEntered = false;
            move.movementTime = 0.28f;
            move.tweenType = Ease.BackOut;
        });
        var liftButton = button.Object.Add<MoveTransition>(move =>
        {
            move.moveRefs = [ButtonMark("button_below", Theme.Wide), ButtonMark("button_on_drawer", (Height - ButtonSize) / 2)];
            move.hasEntered = false;
            move.movementTime = 0.28f;
        });
        var page = panel.Add<UIPage>(page => page.transitions = [lift, liftButton]);
        return drawer.Add<NewInventory>(one =>
        {
            one.uiItemList = list;
            one.drawer = panel.Rect!;
            one.draggingParent = draggingParent;
            one.uiBasePage = page;
            one.sorterItemsSettings = settings;
            one.hidesRejected = nothing is not null;
            one.onAwake = true;
            one.invetoryButton = button;
            one.invetoryButtonImage = button.Object.Find("picture")!.Get<Image>();
            one.openInvetorySprite = Icons.Get("inventory");
            one.closeInvetorySprite = Icons.Get("arrow_down");
        });

        SceneObject Mark(string name, float y)
        {
            var mark = drawer.Child(name);
            mark.Rect!.At(new(1, 0), new(LeastWidth, Height), new(-Theme.Space, y));
            return mark;
        }

        SceneObject ButtonMark(string name, float y) => drawer.Child(name).Pinned(new(1, 0), new(ButtonSize), new(-Theme.Wide, y));
    }

    /// <summary>Returns the width that fits the cards and the button.</summary>
    float FindWidth()
    {
        var most = drawer!.Object.Parent!.Rect!.Size.X - 2 * Theme.Space;
        return Math.Clamp(uiItemList.optionalItemScrollView.scrollRect.Content.SizeDelta.X + BesideCards, MathF.Min(LeastWidth, most), most);
    }
}
