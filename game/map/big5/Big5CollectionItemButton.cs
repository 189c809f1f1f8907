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

        var mustUnlockOtherItemFirst = !item.AreTasksDone && !item.AreCurrentTasksForItem;
        itemImage.Picture = Icons.GetModelPicture(GetPictureName(item));
        itemImage.Style = PictureStyle.Fit with { Greyness = mustUnlockOtherItemFirst ? 0.9f : 0 };

        rewardBadge.SetActive(HasRewardToCollect(item));
        placedIcon.SetActive(item.IsPlacedInCollection);
        selectionFrame.SetActive(isSelected);
    }

    /// <summary>Returns whether the player can collect the reward of one of the tasks that unlock this item.</summary>
    static bool HasRewardToCollect(Big5CollectionItem item) =>
        item.AreCurrentTasksForItem && item.CurrentCollectionTasks!.bigTasks.Any(static task => task.CanCollect());

    /// <summary>Returns the name of the item's picture if the player has won it, otherwise that of a vault door.</summary>
    static string GetPictureName(Big5CollectionItem item)
    {
        if (item.IsWon && item.CollectionSlot is { } slot)
            return slot.itemConfigId;

        return item.AreTasksDone ? "find_vault-ajar" : "find_vault";
    }

    public static Big5CollectionItemButton Build(SceneObject parent)
    {
        var root = parent.AddChild("door").SetFixedSize(ButtonSize, ButtonSize);
        root.Add<CachedUiLayer>();

        // an invisible background, so that the player can tap anywhere on the button
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        return root.Add<Big5CollectionItemButton>(itemButton =>
        {
            // the frame is a little larger than the button
            itemButton.selectionFrame = root.AddChild("chosen").FillParent(margin: -5);
            itemButton.selectionFrame.AddBackground(Theme.SelectionFrame with { CornerRadius = 24 });
            itemButton.itemImage = root.AddEmptyPicture(ButtonSize);
            itemButton.itemImage.FillParent();
            itemButton.placedIcon = root.AddIcon("check", 26).Object.PinAt(Anchor.TopRight, size: new(26));
            itemButton.rewardBadge = root.AddExclamationBadge();
            root.Add<Button>(button => button.Clicked.Add(itemButton.SelectItem)).ScaleWhenTouched().AddClickSound();
        });
    }

    void SelectItem() => page?.SelectItem(item);
}
