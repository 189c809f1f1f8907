namespace Vantor.NetworthViews;

/// <summary>Makes the net worth in the top bar a button that opens the net worth page. Inside buildings it only shows the amount.</summary>
sealed class NetworthPageButton : INetWorthElement
{
    public void AddToPanel(SceneObject networthPanel)
    {
        if (networthPanel.GetInParents<ScenePages>() is { isSceneInsideBuilding: true })
            return;

        var button = networthPanel.Add<Button>().ScaleWhenTouched().AddClickSound();
        var boxBadge = NotificationWithNumberTriggerComponent.AddToButton<NetworthBoxesNotificationTrigger>(button);
        button.Clicked.Add(() => NetworthMenu.OpenPage(boxBadge.isActive ? NetworthMenu.MenuType.MILESTONES : NetworthMenu.MenuType.NONE));
        RankingButton.AddToNetworthPanel(networthPanel, boxBadge);
    }
}

/// <summary>A badge with the number of mystery boxes that the player can collect for net worth levels. It is always hidden at player level 1.</summary>
public sealed class NetworthBoxesNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() => GameData.PlayerStatus.level == 1 ? 0
        : GameData.Get<SettingsMilestoneNetworthScriptable>().Data.milestoneXNetworth.Count(MilestoneNetworthItemView.CanCollectBox);
}
