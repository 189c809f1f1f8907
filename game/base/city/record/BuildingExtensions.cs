namespace Vantor.RuntimeData;

/// <summary>Adds members to the save data of buildings. Only the client has these members, because most of them need its clock or its texts.</summary>
public static class BuildingExtensions
{
    static DateTime Now => GameTimeController.GetServerCurrentTime();

    extension(BuildingSaveData building)
    {
        public int GetSecondsTimeToEnd() => building.GetSecondsTimeToEnd(Now);

        public bool CheckEndDateTime() => building.CheckEndDateTime(Now);

        public int GetTotalTimeToBuild() => building.GetTotalTimeToBuild(Now);

        public bool CheckCanCollectDateTime() => building.CheckCanCollectDateTime(Now);

        public bool CanCollect() => building.CanCollect(Now);

        public int? GetSecondsToCollect() => building.GetSecondsToCollect(Now);

        public int? GetSecondsToCapCollect() => building.GetSecondsToCapCollect(Now);

        public int? GetCurrentCollectValue() => building.GetCurrentCollectValue(Now);

        public bool CheckCanCollectStatue() => building.CheckCanCollectStatue(Now);

        public int GetAmountUnfulfilledRequirementsAndCosts()
        {
            var player = GameData.Player;
            return building.GetAmountUnfulfilledRequirementsAndCosts(player.playerWallet, player.playerStatus, player.currentCity);
        }

        /// <summary>Returns the texts about the building's income, or null if it has none.</summary>
        public IncomeTexts? GetIncomeTexts(bool includeIncomeText) =>
            building.GetBuildingData()?.CollectType is { } type && building.GetIncomePerMinute() is { } perMinute
            && building.GetCurrentCollectValue() is { } current
            && building.GetCapCollectValue() is { } cap && building.GetCanCollectDateTime() is { } collectAt
            && building.GetTotalSecondsToCollect() is { } seconds
                ? IncomeTexts.Create(type, perMinute, current, cap, collectAt, seconds, includeIncomeText)
                : null;

        /// <summary>Applies the server's answer after the player has shortened a construction or an upgrade.</summary>
        public void SetResponseHurryUpBuilding(ResponsePostHurryUpBuilding response, PlayerCityData cityData)
        {
            building.endDateTime = response.endDateTime;
            building.hurryUpAds = response.hurryUpAds;
            building.hurryUpHC = response.hurryUpHC;
            building.hurryUpHcTotalSpent = response.hurryUpHcTotalSpent;
            cityData.UpdateBuilding(building);
        }
    }

    extension(SquareStatueSaveData square)
    {
        public string GetBuildingLocalizedName() => HelperCity.SetNameBuilding(TextTables.StatuesBuildings, square.statueConfigId);

        public string GetBuildingLocalizedDescription() => HelperCity.SetDescriptionBuilding(TextTables.StatuesBuildings, square.statueConfigId);

        public int GetCurrentNWToCollect(SettingsSquareStatueData settingsSquareStatueData, BuildingSaveData buildingSaveData) =>
            square.GetCurrentNWToCollect(settingsSquareStatueData, buildingSaveData, Now);

        public IncomeTexts GetIncomeTexts(SettingsSquareStatueData settingsSquareStatueData, BuildingSaveData buildingSaveData, bool includeIncomeText)
        {
            var cap = settingsSquareStatueData.GetNWPerLevel(square.GetStatueLevel());
            var minutes = settingsSquareStatueData.timeToGenerateMins;
            return IncomeTexts.Create(CurrencyType.NET_WORTH, minutes == 0 ? 0 : cap / minutes,
                square.GetCurrentNWToCollect(settingsSquareStatueData, buildingSaveData),
                cap, buildingSaveData.endDateTime, buildingSaveData.GetSecondsTimeToEnd(), includeIncomeText);
        }
    }

    extension(CityIncomeData income)
    {
        public bool CanCollect() => income.CanCollect(Now);

        public IncomeTexts? GetIncomeTexts(SettingsSquareStatueData settingsSquareStatueData) => income.squareStatueSaveData is { } square
            ? square.GetIncomeTexts(settingsSquareStatueData, income.buildingSaveData, false)
            : income.buildingSaveData.GetIncomeTexts(false);
    }
}
