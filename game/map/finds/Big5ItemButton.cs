using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Small button that selects one of the five items of a great collection.</summary>
public sealed class Big5ItemButton : Component
{
    public const float Size = 78;

    Image picture = null!;
    SceneObject selectionFrame = null!, placedIcon = null!, rewardBadge = null!;
    BigTasksPage? page;
    Big5Item item;

    public void Fill(BigTasksPage page, Big5Item find, bool isChosen)
    {
        (this.page, this.item) = (page, find);
        picture.Picture = Icons.Portrait(find.IsWon && find.Slot is { } slot ? slot.itemConfigId : find.AreTasksDone ? "find_vault-ajar" : "find_vault");
        picture.Style = PictureStyle.Fit with { Grey = find.AreTasksDone || find.Tasks?.auctionOrder == find.Order ? 0 : 0.9f };
        placedIcon.SetActive(find.IsPlaced);
        rewardBadge.SetActive(find.Tasks is { } tasks && tasks.auctionOrder == find.Order && tasks.bigTasks.Any(static task => task.CanCollect()));
        selectionFrame.SetActive(isChosen);
    }

    public static Big5ItemButton Build(SceneObject parent)
    {
        var home = parent.Child("door").SetSize(Size, Size);
        home.Rect!.SizeDelta = new(Size);
        home.Add<TextureLayer>();
        home.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return home.Add<Big5ItemButton>(door =>
        {
            door.selectionFrame = home.Child("chosen").FillParent(-5);
            door.selectionFrame.AddBackground(Theme.SelectionFrame with { Radius = 24 });
            door.picture = home.Picture(null, Size);
            door.picture.Object.FillParent();
            door.placedIcon = home.Icon("check", 26).Object.PinAt(Vector2.One, new(26));
            door.rewardBadge = home.Badge("!").Object.Parent!;
            home.Add<Button>(button => button.Clicked.Add(() => door.page?.Show(door.item))).ScaleWhenTouched().AddClickSound();
        });
    }
}
