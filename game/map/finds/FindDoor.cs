using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>Small button that selects one of the five items of a great collection.</summary>
public sealed class FindDoor : Component
{
    public const float Size = 78;

    Image picture = null!;
    SceneObject chosen = null!, mark = null!, waiting = null!;
    BigTasksPage? page;
    GreatFind find;

    public void Fill(BigTasksPage page, GreatFind find, bool isChosen)
    {
        (this.page, this.find) = (page, find);
        picture.Picture = Icons.Portrait(find.IsWon && find.Slot is { } slot ? slot.itemConfigId : find.IsOpen ? "find_vault-ajar" : "find_vault");
        picture.Style = PictureStyle.Fit with { Grey = find.IsOpen || find.Tasks?.auctionOrder == find.Order ? 0 : 0.9f };
        mark.SetActive(find.IsPlaced);
        waiting.SetActive(find.Tasks is { } tasks && tasks.auctionOrder == find.Order && tasks.bigTasks.Any(static task => task.CanCollect()));
        chosen.SetActive(isChosen);
    }

    public static FindDoor Build(SceneObject parent)
    {
        var home = parent.Child("door").Sized(Size, Size);
        home.Rect!.SizeDelta = new(Size);
        home.Add<Layer>();
        home.Add<Shape>(static shape => shape.Style = Theme.Bare);
        return home.Add<FindDoor>(door =>
        {
            door.chosen = home.Child("chosen").Filling(-5);
            door.chosen.Painted(Theme.Chosen with { Radius = 24 });
            door.picture = home.Picture(null, Size);
            door.picture.Object.Filling();
            door.mark = home.Icon("check", 26).Object.Pinned(Vector2.One, new(26));
            door.waiting = home.Badge("!").Object.Parent!;
            home.Add<Button>(button => button.Clicked.Add(() => door.page?.Show(door.find))).Springy().Heard();
        });
    }
}
