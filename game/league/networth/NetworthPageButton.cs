namespace Vantor.NetworthViews;

/// <summary>Makes the net worth in the top bar a button that opens the net worth page. Inside buildings it only shows the amount.</summary>
sealed class NetworthPageButton : INetWorthElement
{
    public void AddToPanel(SceneObject networthPanel)
    {
        var isInsideBuilding = networthPanel.GetInParents<ScenePages>()?.isSceneInsideBuilding == true;
        if (isInsideBuilding)
            return;

        // the badge is visible while there are mystery boxes to collect
        var button = networthPanel.Add<Button>().ScaleWhenTouched().AddClickSound();
        var boxBadge = NotificationWithNumberTriggerComponent.AddToButton<NetworthBoxesNotificationTrigger>(button);
        button.Clicked.Add(OpenNetworthPage);

        // a smaller button opens the ranking, or also the mystery boxes while the badge is visible
        RankingButton.AddToNetworthPanel(networthPanel, boxBadge);

        void OpenNetworthPage()
        {
            // the boxes are on the tab with the milestones. Without a given tab, the page shows the one that was open last
            var hasBoxesToCollect = boxBadge.isActive;
            NetworthMenu.OpenPage(hasBoxesToCollect ? NetworthMenu.MenuType.MILESTONES : NetworthMenu.MenuType.NONE);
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
