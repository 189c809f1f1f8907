namespace Vantor.NetworthViews;

/// <summary>Makes the net worth in the top bar a button that opens the net worth page. Inside buildings it only shows the amount.</summary>
sealed class WorthLeadsOn : IOnWorth
{
    public void AddTo(SceneObject worth)
    {
        if (worth.GetInParents<ScenePages>() is { isRoom: true })
            return;
        var plate = worth.Add<Button>().Springy().Heard();
        var boxes = NotificationWithNumberTriggerComponent.AddTo<RoadBoxesNotificationTrigger>(plate);
        plate.Clicked.Add(() => NetworthMenu.Open(boxes.isActive ? NetworthMenu.MenuType.MILESTONES : NetworthMenu.MenuType.NONE));
        RankingButton.Build(worth, boxes);
    }
}

/// <summary>
/// Counts the boxes on the net worth road that can be collected. At player level 1 the badge is hidden, although the welcome box is already there.
/// </summary>
public sealed class RoadBoxesNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() => Containers.Get<RuntimePlayerStatusScriptable>().Data.level == 1 ? 0
        : Containers.Get<SettingsMilestoneNetworthScriptable>().Data.milestoneXNetworth.Count(MilestoneNetworthItemView.IsWaiting);
}
