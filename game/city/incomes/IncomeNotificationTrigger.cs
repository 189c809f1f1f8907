namespace Vantor;

/// <summary>Counts the buildings whose income can be collected.</summary>
public class IncomeNotificationTrigger : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount()
    {
        var now = GameTimeController.GetServerCurrentTime();
        var incomes = GameData.PlayerCity.GetBuildingsIncomeData();

        // the badge is updated again when the next income is ready
        foreach (var income in incomes)
            nextUpdateTime.AddCandidateTime(GetReadyTime(income));

        return incomes.Count(income => income.CanCollect(now));
    }

    static DateTime? GetReadyTime(CityIncomeData income)
    {
        var building = income.buildingSaveData;
        return income.isStatue ? building.endDateTime : building.GetCanCollectDateTime();
    }
}
