namespace Vantor.UI;

/// <summary>Button that opens the daily gifts, with a badge while one can be collected.</summary>
public sealed class DailyGiftsButton : Component
{
    readonly Listeners listeners = new();
    SceneObject button = null!, badge = null!;

    public static void Build(SceneObject column)
    {
        var button = column.AddScreenEdgeButton("inventory", new(TextTables.Rewards, "gifts_button"),
            static () => CityPages.OpenPopup(DailyRewardsPopup.PageName));
        button.Object.GetInBranch<Image>(withInactive: true)!.Picture = Icons.GetPortrait("mysterybox-2");
        var badge = button.Object.AddNumberBadge("1").Object.Parent!;
        button.Object.SetActive(false);

        // adds this component to the column, because it must also run while the button is hidden
        column.Add<DailyGiftsButton>(component => (component.button, component.badge) = (button.Object, badge));
    }

    protected override void OnCreated() => listeners.Add<OnDailyRewardsUpdated>(change =>
    {
        button.SetActive(change.areGiftsAvailable);
        badge.SetActive(change.canCollectGift);
    });

    protected override void OnDestroyed() => listeners.RemoveAll();
}

/// <summary>Sent when the daily gifts have been loaded from the server, and after a gift has been collected.</summary>
public record OnDailyRewardsUpdated(bool areGiftsAvailable, bool canCollectGift) : GameEvent;
