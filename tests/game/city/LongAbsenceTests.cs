using System.Text.Json.Nodes;

namespace Tests.Game.City;

public sealed class LongAbsenceTests() : CityGameTest(SamplePlayerProgress.Full)
{
    static IEnumerable<object> BuildingStates => Player.playerCity.buildingsData
        .Select(static building => (object)(building.playerBuildingId, building.buildingConfigId, building.lotConfigId, building.level));

    static IEnumerable<DateTime> FindDates(JsonNode? node) => node switch
    {
        JsonObject members => members.SelectMany(static member => FindDates(member.Value)),
        JsonArray entries => entries.SelectMany(FindDates),
        JsonValue value when value.TryGetValue<string>(out var text)
            && DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var date) => [date],
        _ => [],
    };

    /// <summary>The player is away for this number of days, beginning one minute before a new day starts in the game.</summary>
    [Theory]
    [InlineData(0.4)]
    [InlineData(7)]
    [InlineData(365)]
    public void Buildings_and_countdowns_are_correct_after_a_long_absence(double daysAway)
    {
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        var town = BuildingStates.ToArray();
        var begun = GameTimeController.GetServerCurrentTime();
        Assert.InRange(HelperCore.GetCurrentDailyResetDate() - begun, TimeSpan.Zero, TimeSpan.FromMinutes(1));
        Assert.DoesNotContain(City.BuildingsView, static view => view.buildingSaveData!.CheckCanCollectDateTime());

        SpendTimeInBackground(TimeSpan.FromDays(daysAway));
        var now = GameTimeController.GetServerCurrentTime();
        Assert.Empty(town.Except(BuildingStates));
        Assert.Equal(town.Length, BuildingStates.Count());
        Assert.Equal(town.Length, City.BuildingsView.Count);
        Assert.Contains(City.BuildingsView, static view => view.buildingSaveData!.CheckCanCollectDateTime());
        Assert.InRange(now - begun, TimeSpan.FromDays(daysAway), TimeSpan.FromDays(daysAway) + TimeSpan.FromMinutes(3));
        Assert.InRange(HelperCore.GetCurrentDailyResetDate() - now, TimeSpan.Zero, TimeSpan.FromDays(1));
        Assert.All(FindDates(JsonNode.Parse(GameJson.Serialize(Player))), date => Assert.True(date < now + TimeSpan.FromDays(7)));
        Assert.All(World.Scenes.FindAll<TimerUI>(), static timer => Assert.True(timer.GetTimeRemaining() is not { } remaining
            || remaining < TimeSpan.FromDays(7) || timer.endDateTime == Vantor.CurrentSeason.SeasonOfPlayerPass!.endDate));
    }

    [Fact]
    public void Tapping_the_coins_above_a_building_collects_its_income()
    {
        StartInCity();
        SpendTimeInBackground(TimeSpan.FromHours(8));
        RunSeconds(2);
        var signs = World.Scenes.FindAll<Button>().FindAll(sign => sign.Object.Name == "sc" && sign.CanBeTapped);
        Assert.NotEmpty(signs);
        var waiting = City.BuildingsView.Count(static view => view.buildingSaveData!.CheckCanCollectDateTime());
        HoldButton(signs[0], 3);
        RunUntil(() => City.BuildingsView.Count(static view => view.buildingSaveData!.CheckCanCollectDateTime()) == waiting - 1);
    }
}
