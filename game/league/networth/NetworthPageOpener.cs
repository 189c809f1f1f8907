namespace Vantor.NetworthViews;

/// <summary>Makes the net worth in the top bar a button that opens the net worth page. Inside buildings it only shows the amount.</summary>
sealed class NetworthPageOpener : INetWorthElement
{
    public void AddTo(SceneObject worth)
    {
        if (worth.GetInParents<ScenePages>() is { isRoom: true })
            return;
        var plate = worth.Add<Button>().ScaleWhenTouched().AddClickSound();
        var boxes = NotificationWithNumberTriggerComponent.AddTo<NetworthBoxesNotificationTrigger>(plate);
        plate.Clicked.Add(() => NetworthMenu.Open(boxes.isActive ? NetworthMenu.MenuType.MILESTONES : NetworthMenu.MenuType.NONE));
        RankingButton.Build(worth, boxes);
    }
}

/// <summary>
/// Counts the boxes on the net worth road that can be collected. At player level 1 the badge is hidden, although the welcome box is already there.
/// </summary>
public sealed class NetworthBoxesNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() => DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level == 1 ? 0
        : DataContainers.Get<SettingsMilestoneNetworthScriptable>().Data.milestoneXNetworth.Count(MilestoneNetworthItemView.CanCollectBox);
}
