using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Small button that selects one of the five items of a Big 5 collection.</summary>
public sealed class Big5ItemButton : Component
{
    public const float Size = 78;

    Image picture = null!;
    SceneObject selectionFrame = null!, placedIcon = null!, rewardBadge = null!;
    BigTasksPage? page;
    Big5Item item;

    public void Fill(BigTasksPage page, Big5Item item, bool isSelected)
    {
        (this.page, this.item) = (page, item);
        picture.Picture = Icons.Portrait(item.IsWon && item.Slot is { } slot ? slot.itemConfigId : item.AreTasksDone ? "find_vault-ajar" : "find_vault");
        picture.Style = PictureStyle.Fit with { Grey = item.AreTasksDone || item.Tasks?.auctionOrder == item.Order ? 0 : 0.9f };
        placedIcon.SetActive(item.IsPlaced);
        rewardBadge.SetActive(item.Tasks is { } tasks && tasks.auctionOrder == item.Order && tasks.bigTasks.Any(static task => task.CanCollect()));
        selectionFrame.SetActive(isSelected);
    }

    public static Big5ItemButton Build(SceneObject parent)
    {
        var root = parent.Child("door").SetSize(Size, Size);
        root.Rect!.SizeDelta = new(Size);
        root.Add<TextureLayer>();
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return root.Add<Big5ItemButton>(door =>
        {
            door.selectionFrame = root.Child("chosen").FillParent(-5);
            door.selectionFrame.AddBackground(Theme.SelectionFrame with { Radius = 24 });
            door.picture = root.Picture(null, Size);
            door.picture.Object.FillParent();
            door.placedIcon = root.Icon("check", 26).Object.PinAt(Vector2.One, new(26));
            door.rewardBadge = root.Badge("!").Object.Parent!;
            root.Add<Button>(button => button.Clicked.Add(() => door.page?.Show(door.item))).ScaleWhenTouched().AddClickSound();
        });
    }
}
