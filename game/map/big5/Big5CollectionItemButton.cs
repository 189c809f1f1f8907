using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Small button that selects one of the five items of a Big 5 collection.</summary>
public sealed class Big5CollectionItemButton : Component
{
    public const float ButtonSize = 78;

    Image itemImage = null!;
    SceneObject selectionFrame = null!, placedIcon = null!, rewardBadge = null!;
    BigTasksPage? page;
    Big5CollectionItem item;

    public void ShowItem(BigTasksPage page, Big5CollectionItem item, bool isSelected)
    {
        this.page = page;
        this.item = item;
        itemImage.Picture = Icons.GetPortrait(item.IsWon && item.CollectionSlot is { } slot ? slot.itemConfigId
            : item.AreTasksDone ? "find_vault-ajar" : "find_vault");
        itemImage.Style = PictureStyle.Fit with { Greyness = item.AreTasksDone || item.RequiredTasks?.auctionOrder == item.AuctionNumber ? 0 : 0.9f };
        placedIcon.SetActive(item.IsPlacedInCollection);
        rewardBadge.SetActive(item.RequiredTasks is { } tasks && tasks.auctionOrder == item.AuctionNumber
            && tasks.bigTasks.Any(static task => task.CanCollect()));
        selectionFrame.SetActive(isSelected);
    }

    public static Big5CollectionItemButton Build(SceneObject parent)
    {
        var root = parent.AddChild("door").SetSize(ButtonSize, ButtonSize);
        root.Rect!.SizeDelta = new(ButtonSize);
        root.Add<CachedUiLayer>();
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return root.Add<Big5CollectionItemButton>(door =>
        {
            door.selectionFrame = root.AddChild("chosen").FillParent(-5);
            door.selectionFrame.AddBackground(Theme.SelectionFrame with { CornerRadius = 24 });
            door.itemImage = root.AddEmptyPicture(ButtonSize);
            door.itemImage.FillParent();
            door.placedIcon = root.AddIcon("check", 26).Object.PinAt(Anchor.TopRight, size: new(26));
            door.rewardBadge = root.AddExclamationBadge();
            root.Add<Button>(button => button.Clicked.Add(() => door.page?.SelectItem(door.item))).ScaleWhenTouched().AddClickSound();
        });
    }
}
