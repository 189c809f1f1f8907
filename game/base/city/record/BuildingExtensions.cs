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

        /// <summary>Returns how many requirements and costs of the building's next level the player can't meet.</summary>
        public int GetAmountUnfulfilledRequirementsAndCosts()
        {
            var player = GameData.Player;
            return building.GetAmountUnfulfilledRequirementsAndCosts(player.playerWallet, player.playerStatus, player.currentCity);
        }

        /// <summary>Returns the texts about the building's income, or null if it has none.</summary>
        /// <param name="includeIncomeText">Whether the text about the income per minute begins with the word "income".</param>
        public IncomeTexts? GetIncomeTexts(bool includeIncomeText)
        {
            var type = building.GetBuildingData()?.CollectType;
            var perMinute = building.GetIncomePerMinute();
            var current = building.GetCurrentCollectValue();
            var maximum = building.GetCapCollectValue();
            var canCollectAt = building.GetCanCollectDateTime();
            var secondsToCollect = building.GetTotalSecondsToCollect();

            // a building without an income lacks all these values
            if (type is null || perMinute is null || current is null || maximum is null || canCollectAt is null || secondsToCollect is null)
                return null;

            return IncomeTexts.Create(type.Value, perMinute.Value, current.Value, maximum.Value, canCollectAt, secondsToCollect.Value, includeIncomeText);
        }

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

        /// <summary>Returns the texts about the net worth that the statue on this square earns.</summary>
        /// <param name="includeIncomeText">Whether the text about the income per minute begins with the word "income".</param>
        public IncomeTexts GetIncomeTexts(SettingsSquareStatueData settingsSquareStatueData, BuildingSaveData buildingSaveData, bool includeIncomeText)
        {
            var maximum = settingsSquareStatueData.GetNWPerLevel(square.GetStatueLevel());
            var minutesToMaximum = settingsSquareStatueData.timeToGenerateMins;
            var perMinute = minutesToMaximum == 0 ? 0 : maximum / minutesToMaximum;
            var current = square.GetCurrentNWToCollect(settingsSquareStatueData, buildingSaveData);
            var canCollectAt = buildingSaveData.endDateTime;
            var secondsToCollect = buildingSaveData.GetSecondsTimeToEnd();
            return IncomeTexts.Create(CurrencyType.NET_WORTH, perMinute, current, maximum, canCollectAt, secondsToCollect, includeIncomeText);
        }
    }

    extension(CityIncomeData income)
    {
        public bool CanCollect() => income.CanCollect(Now);

        /// <summary>Returns the texts about the income of a statue square or another building, or null if it has none.</summary>
        public IncomeTexts? GetIncomeTexts(SettingsSquareStatueData settingsSquareStatueData) => income.squareStatueSaveData is { } square
            ? square.GetIncomeTexts(settingsSquareStatueData, income.buildingSaveData, includeIncomeText: false)
            : income.buildingSaveData.GetIncomeTexts(includeIncomeText: false);
    }
}
