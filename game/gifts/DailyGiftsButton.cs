namespace Vantor.UI;

/// <summary>Button that opens the daily gifts. Its badge shows how many of them can be collected.</summary>
public sealed class DailyGiftsButton : Component
{
    readonly Listeners listeners = new();
    SceneObject badge = null!;
    Text badgeNumber = null!;

    public SceneObject button { get; private set; } = null!;

    public static void Build(SceneObject column)
    {
        var button = column.AddScreenEdgeButton("inventory", new(TextTables.Rewards, "gifts_button"),
            static () => CityPages.OpenPopup(DailyRewardsPopup.PageName)).Object;

        // shows a mystery box instead of the usual icon
        var picture = button.GetInBranch<Image>(withInactive: true)!;
        picture.Picture = Icons.GetModelPicture("mysterybox-2");

        var badgeNumber = button.AddNumberBadge("");
        var badge = badgeNumber.Object.Parent!;

        // the column contains the component that shows the button later, because a hidden button's components don't run
        button.SetActive(false);
        column.Add<DailyGiftsButton>(component =>
        {
            component.button = button;
            component.badge = badge;
            component.badgeNumber = badgeNumber;
        });
    }

    protected override void OnCreated() => listeners.Add<OnDailyRewardsUpdated>(UpdateButton);

    protected override void OnDestroyed() => listeners.RemoveAll();

    void UpdateButton(OnDailyRewardsUpdated gifts)
    {
        button.SetActive(gifts.areGiftsAvailable);
        badge.SetActive(gifts.collectableGiftCount > 0);
        badgeNumber.Content = $"{gifts.collectableGiftCount}";
    }
}

/// <summary>Sent when the daily gifts have been loaded from the server, and after a gift has been collected.</summary>
public record OnDailyRewardsUpdated(bool areGiftsAvailable, int collectableGiftCount) : GameEvent;
