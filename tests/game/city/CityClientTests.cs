namespace Tests.Game.City;

public class CityClientTests : WorldTest
{
    public static TheoryData<string, Func<Task>> Requests => new()
    {
        // if the player could use both an ad and gems, only the ad counts
        { """{"paidBonus":"ad"}""", static () => CityBuildingRequests.RequestPostCollectAllBuildings(useAd: true, useHC: true) },
        { """{"paidBonus":"hc"}""", static () => CityBuildingRequests.RequestPostCollectAllBuildings(useAd: false, useHC: true) },
        { "{}", static () => CityBuildingRequests.RequestPostCollectAllBuildings(useAd: false, useHC: false) },
        { "{}", static () => CityBuildingRequests.VisitCity("") },
        { """{"targetLevel":5,"playerBuildingId":"mill"}""", static () => CityBuildingRequests.RequestPostMinorUpgradeBuilding("mill", targetLevel: 5) },
    };

    [Theory]
    [MemberData(nameof(Requests), DisableDiscoveryEnumeration = true)]
    public void City_requests_contain_only_the_fields_that_are_set(string expectedJson, Func<Task> sendRequest)
    {
        var sentJson = "";
        EventManager.Instance.AddListener<TriggerWebRequest>(request => sentJson = request.jsonBody);

        // doesn't wait for the response, because there is no server in this test
        _ = sendRequest();
        Assert.Equal(expectedJson, sentJson);
    }

    [Theory]
    [InlineData("gallery_path", "gallery", "Gallery")]
    [InlineData("assemble_path", "assemble", "Car Works")]
    [InlineData("assemble_aircraft_path", "assemble_aircraft", "Hangar")]
    [InlineData("decoration_recreation_path", null, "Skate Lane")]
    public void Building_has_its_localized_name_and_path_suffix(string buildingConfigId, string? expectedSuffix, string expectedName)
    {
        var building = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(buildingConfigId)!.Data.GetFirstLevel()!.Data;
        Assert.Equal(expectedName, building.GetBuildingLocalizedName());
        if (expectedSuffix is not null)
            Assert.Equal(expectedSuffix, building.GetSuffixBuildingPath());
    }

    [Fact]
    public void Income_text_contains_the_currency_icon_and_the_amount()
    {
        var texts = IncomeTexts.Create(CurrencyType.SC, perMinute: 2, current: 30, maximum: 30,
            canCollectAt: null, secondsToCollect: 90, includeIncomeText: false);
        Assert.True(texts.isAtCap);
        Assert.Equal($"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} 30/30", texts.currentAmount);
        Assert.Equal(TimeSpan.FromMinutes(1.5), texts.timeToCollect);
    }
}
