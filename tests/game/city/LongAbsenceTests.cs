using System.Text.Json.Nodes;

namespace Tests.Game.City;

public sealed class LongAbsenceTests() : CityGameTest(SamplePlayerProgress.Full)
{
    /// <summary>The parts of the player's buildings that must not change while the player is away.</summary>
    static IEnumerable<object> BuildingStates => Player.playerCity.buildingsData
        .Select(static building => (object)(building.playerBuildingId, building.buildingConfigId, building.lotConfigId, building.level));

    /// <summary>Returns all dates in a record.</summary>
    static IEnumerable<DateTime> FindDates(JsonNode? node) => node switch
    {
        JsonObject members => members.SelectMany(static member => FindDates(member.Value)),
        JsonArray entries => entries.SelectMany(FindDates),
        JsonValue value when value.TryGetValue<string>(out var text)
            && DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var date) => [date],
        _ => [],
    };

    [Theory]
    [InlineData(0.4)]
    [InlineData(7)]
    [InlineData(365)]
    public void Buildings_and_countdowns_are_correct_after_a_long_absence(double daysAway)
    {
        // a new day of the game starts at 10:00, just after the player has gone
        AdvanceClockTo("Sun 09:59");
        StartInCity();
        var startTime = GameTimeController.GetServerCurrentTime();
        Assert.InRange(HelperCore.GetCurrentDailyResetDate() - startTime, TimeSpan.Zero, TimeSpan.FromMinutes(1));

        // no building has income yet
        var previousBuildings = BuildingStates.ToArray();
        Assert.DoesNotContain(City.BuildingsView, HasIncome);

        var absence = TimeSpan.FromDays(daysAway);
        SpendTimeInBackground(absence);
        AssertBuildingsAreSame(previousBuildings);
        Assert.Contains(City.BuildingsView, HasIncome);

        // the game must know the new time, and when the next day starts
        var now = GameTimeController.GetServerCurrentTime();
        Assert.InRange(now - startTime, absence, absence + TimeSpan.FromMinutes(3));
        Assert.InRange(HelperCore.GetCurrentDailyResetDate() - now, TimeSpan.Zero, TimeSpan.FromDays(1));
        AssertNothingEndsAfterAWeek(now);
    }

    static void AssertBuildingsAreSame(object[] previousBuildings)
    {
        Assert.Empty(previousBuildings.Except(BuildingStates));
        Assert.Equal(previousBuildings.Length, BuildingStates.Count());
        Assert.Equal(previousBuildings.Length, City.BuildingsView.Count);
    }

    /// <summary>Checks that no date in the player's data and no countdown on the screen is later than in a week.</summary>
    void AssertNothingEndsAfterAWeek(DateTime now)
    {
        var week = TimeSpan.FromDays(7);
        var datesOfPlayer = FindDates(JsonNode.Parse(GameJson.Serialize(Player)));
        Assert.All(datesOfPlayer, date => Assert.True(date < now + week));

        // the countdown to the end of the season is the only one that may be longer
        foreach (var timer in World.Scenes.FindAll<TimerUI>())
        {
            var isSeasonTimer = timer.endDateTime == Vantor.CurrentSeason.SeasonOfPlayerPass?.endDate;
            var isTooLong = timer.GetTimeRemaining() >= week && !isSeasonTimer;
            Assert.False(isTooLong, timer.Object.Path);
        }
    }

    [Fact]
    public void Tapping_the_coins_above_a_building_collects_its_income()
    {
        StartInCity();
        SpendTimeInBackground(TimeSpan.FromHours(8));
        RunSeconds(2);

        // buildings with income show a sign with coins, whose object has the name of the currency
        var coinSigns = World.Scenes.FindAll<Button>().FindAll(sign => sign.Object.Name == "sc" && sign.CanBeTapped);
        Assert.NotEmpty(coinSigns);

        // a short tap on a sign must collect the income of one building
        var initialCount = CountBuildingsWithIncome();
        HoldButton(coinSigns[0], steps: 3);
        RunUntil(() => CountBuildingsWithIncome() == initialCount - 1);
    }

    static int CountBuildingsWithIncome() => City.BuildingsView.Count(HasIncome);

    static bool HasIncome(BuildingView building) => building.buildingSaveData!.CheckCanCollectDateTime();
}
