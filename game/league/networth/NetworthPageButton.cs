namespace Vantor.NetworthViews;

/// <summary>Makes the net worth in the top bar a button that opens the net worth page. Inside buildings it only shows the amount.</summary>
sealed class NetworthPageButton : INetworthElement
{
    public void AddToPanel(SceneObject networthPanel)
    {
        // the net worth page can't be opened inside buildings
        var isInsideBuilding = networthPanel.GetInParents<ScenePages>()?.isSceneInsideBuilding == true;
        if (isInsideBuilding)
            return;

        var button = networthPanel.Add<Button>().ScaleWhenTouched().AddClickSound();
        var boxBadge = NotificationWithNumberTriggerComponent.AddToButton<NetworthBoxesNotificationTrigger>(button);
        button.Clicked.Add(OpenNetworthPage);
        RankingButton.AddToNetworthPanel(networthPanel, boxBadge);

        void OpenNetworthPage()
        {
            // the badge is visible while there are mystery boxes to collect on the tab with the milestones
            const NetworthMenu.MenuType lastOpenTab = NetworthMenu.MenuType.NONE;
            NetworthMenu.OpenPage(boxBadge.isActive ? NetworthMenu.MenuType.MILESTONES : lastOpenTab);
        }
    }
}

/// <summary>A badge with the number of mystery boxes that the player can collect for net worth levels. It is always hidden at player level 1.</summary>
public sealed class NetworthBoxesNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount()
    {
        if (GameData.PlayerStatus.level == 1)
            return 0;

        var milestones = GameData.Get<SettingsMilestoneNetworthScriptable>().Data.milestoneXNetworth;
        return milestones.Count(MilestoneNetworthItemView.CanCollectBox);
    }
}
