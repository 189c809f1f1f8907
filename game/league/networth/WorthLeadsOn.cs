namespace Vantor.NetworthViews;

/// <summary>The net worth in the top bar leads to its page. That lies over the town: in a room the plate only shows the sum.</summary>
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

/// <summary>Counts the boxes of the mountain road that were earned and not taken. The welcome at its first bend waits for his first new level.</summary>
public sealed class RoadBoxesNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() => Containers.Get<RuntimePlayerStatusScriptable>().Data.level == 1 ? 0
        : Containers.Get<SettingsMilestoneNetworthScriptable>().Data.milestoneXNetworth.Count(MilestoneNetworthItemView.IsWaiting);
}
