namespace Vantor;

/// <summary>Counts the buildings whose income can be collected.</summary>
public class IncomeNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var incomes = GameData.PlayerCity.GetBuildingsIncomeData();
        foreach (var income in incomes)
        {
            var building = income.buildingSaveData;
            var readyTime = income.isStatue ? building.endDateTime : building.GetCanCollectDateTime();
            // the badge is updated at the earliest of these times
            nextUpdateTime.AddCandidateTime(readyTime);
        }

        return incomes.Count(income => income.CanCollect(now));
    }
}
