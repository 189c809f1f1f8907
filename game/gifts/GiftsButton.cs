namespace Vantor.UI;

/// <summary>The way to the doorstep, with a mark while something lies there.</summary>
public sealed class GiftsButton : Component
{
    readonly Listeners listeners = new();
    SceneObject button = null!, badge = null!;

    public static void Build(SceneObject column)
    {
        var button = column.EdgeButton("inventory", new(Texts.Gains, "gifts_button"), static () => CityPages.OpenPopup(DailyRewardsPopup.PageName));
        button.Object.GetInBranch<Image>(withInactive: true)!.Picture = Icons.Portrait("mysterybox-2");
        var badge = button.Object.Badge("1").Object.Parent!;
        button.Object.SetActive(false);
        // the column keeps no room for it before the first week
        column.Add<GiftsButton>(one => (one.button, one.badge) = (button.Object, badge));
    }

    protected override void OnCreated() => listeners.Add<OnUpdateDailyRewards>(change =>
    {
        button.SetActive(change.isOn);
        badge.SetActive(change.canCollect);
    });

    protected override void OnDestroyed() => listeners.RemoveAll();
}

/// <summary>The server has told how the week of gifts stands.</summary>
public record OnUpdateDailyRewards(bool isOn, bool canCollect) : GameEvent;
