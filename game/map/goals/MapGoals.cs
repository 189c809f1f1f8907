namespace Vantor.Missions
{
    /// <summary>Base class for missions that the player completes in auctions on the map.</summary>
    public abstract class MapMissionBase : MissionBase
    {
        protected MapPinType PinType => Enum.TryParse<MapPinType>(FirstParameter, out var type) ? type : MapPinType.NONE;

        /// <summary>Opens the pin that the mission names. If it names none, opens the map.</summary>
        public override void GoTo()
        {
            if (!this.TryOpenMapPin())
                HelperCore.GoToMap();
        }
    }

    [GoalType(MissionType.PLAY_AUCTION_TYPE_X)]
    public sealed class PlayAuctionTypeX : MapMissionBase
    {
        /// <summary>The investment type that a map pin must have to count for this mission. It is empty if the investment type doesn't matter.</summary>
        string RequiredTrackingId
        {
            get
            {
                // the first parameter is the type of the pin
                var trackingId = settingsMissionData.@params.ElementAtOrDefault(1);
                return trackingId is null or "NONE" ? "" : trackingId;
            }
        }

        protected override string GetDescription()
        {
            var textKey = settingsMissionData.type.ToString();
            return RequiredTrackingId.Length > 0
                ? FormatText($"{textKey}_{RequiredTrackingId}", GoalText)
                : FormatText(textKey, HelperCore.GetLocalizedMapPinTypeName(PinType), GoalText);
        }

        public override bool HasPinNotification(GameplayPinData pin)
        {
            var hasRequiredTrackingId = RequiredTrackingId.Length == 0 || pin.trackingId == RequiredTrackingId;
            return pin.mapPinType == PinType && hasRequiredTrackingId;
        }

        public override void GoTo()
        {
            if (!this.TryOpenMapPin())
                HelperCore.GoToAnyPlayablePin(filter: HasPinNotification);
        }
    }

    [GoalType(MissionType.EARN_X_SC_AUCTION_TYPE_Y)]
    public sealed class GainXScAuctionTypeY : MapMissionBase
    {
        protected override string GetDescription() =>
            FormatText(settingsMissionData.type.ToString(), GoalText, HelperCore.GetLocalizedMapPinTypeName(PinType));

        public override bool HasPinNotification(GameplayPinData pin) => pin.mapPinType == PinType && base.HasPinNotification(pin);
    }

    [GoalType(MissionType.PLAY_AUCTION_ID_X)]
    public sealed class PlayAuctionIdX : MapMissionBase
    {
        protected override string GetDescription()
        {
            var pin = GameData.MapPinSettings.GetGameplayPinDataById(FirstParameter);
            return FormatText(settingsMissionData.type.ToString(), pin?.GetShortNameByLocationPlace(), GoalText);
        }

        public override bool HasPinNotification(GameplayPinData pin) => pin.id == FirstParameter;

        public override void GoTo()
        {
            if (!this.TryOpenMapPin())
                HelperCore.GoToPin(pin => pin.gameplayPinData.id == FirstParameter);
        }
    }

    [GoalType(MissionType.GET_X_AUCTION_ITEMS_STATE_Y)]
    public sealed class GetXItemsStatusY : MapMissionBase
    {
        /// <summary>Returns the mission's text. It names the required state of the items, unless items in any state count.</summary>
        protected override string GetDescription() => Enum.TryParse<ItemState>(FirstParameter, out var state)
            ? FormatText(settingsMissionData.type.ToString(), GoalText, HelperCore.GetLocalizedState(state))
            : FormatText("get_x_auction_items", GoalText);
    }

    [GoalType(MissionType.OWN_X_CATALOG_ITEMS)]
    public sealed class OwnXCatalogItems : MapMissionBase
    {
        public override MissionNotificationLocation GetNotificationLocation() => MissionNotificationLocation.CATALOG;
    }
}

namespace Vantor
{
    /// <summary>Base class for tasks about auctions with a certain investment type, or about all auctions.</summary>
    public abstract class AuctionTask : TaskBase
    {
        InvestmentType InvestmentType => taskSaveData.extra.Length == 0 ? InvestmentType.NONE : ParseSubject<InvestmentType>();

        public override string GetTaskDescription() => GetAuctionDifficultDescription(InvestmentType);

        /// <summary>Opens a storage auction of the price class that the task requires. If the task accepts all auctions, opens the map.</summary>
        public override void GoTo(int playerLevel)
        {
            if (InvestmentType == InvestmentType.NONE)
                HelperCore.GoToMap();
            else
                HelperCore.GoToAnyPlayablePin(filter: IsStorageOfPriceClass);

            bool IsStorageOfPriceClass(GameplayPinData pin) => pin.mapPinType == MapPinType.STORAGE && pin.GetInvestmentType() == InvestmentType;
        }
    }

    [GoalType(TaskType.PLAY_AUCTION_X)]
    public sealed class PlayAuctionX : AuctionTask;

    [GoalType(TaskType.PLAY_AUCTION_X_FINISH_1_PLACE)]
    public sealed class PlayAuctionXFinish1Place : AuctionTask;

    [GoalType(TaskType.PLAY_AUCTION_WIN_X_UNITS)]
    public sealed class PlayAuctionWinXUnits : AuctionTask;

    /// <summary>Base class for tasks about winning certain items. They lead the player to the auction where such items are most likely.</summary>
    public abstract class WinItemsTaskBase : TaskBase
    {
        protected static ItemProbabilityCalculator ProbabilityCalculator => new(GameData.Get<DatabaseAuctionPoolsScriptable>());

        /// <summary>Returns the auction in which the required items are most likely, or null if none of the auctions has such items.</summary>
        protected abstract SettingsAuctionData? FindMostLikelyAuction(int playerLevel, SettingsAuctionData[] auctions);

        /// <summary>Opens the auction in which the required items are most likely. Prefers auctions that the player can enter right now.</summary>
        public override void GoTo(int playerLevel)
        {
            var auctions = GetSuitableAuctions();
            var enterableAuctions = GetEnterableAuctions(auctions);
            var targetAuction = FindMostLikelyAuction(playerLevel, enterableAuctions) ?? FindMostLikelyAuction(playerLevel, auctions);
            HelperCore.GoToAuctionPin(targetAuction?.id, enterPin: true);
        }

        static SettingsAuctionData[] GetSuitableAuctions()
        {
            // leaves out Big 5 auctions, which can only be won once, and price quizzes, which give few items
            var availableAuctions = GameData.Get<DatabaseAuctionsScriptable>().GetAvailableAuctions(includeFTUE: false);
            return [.. availableAuctions
                .Where(static auction => auction.gameplayType is not (GameplayType.BIG_5 or GameplayType.GUESS_THE_PRICE))];
        }

        /// <summary>Returns those of the auctions whose map pin the player can enter right now.</summary>
        static SettingsAuctionData[] GetEnterableAuctions(SettingsAuctionData[] auctions)
        {
            GameplayPinData[] enterablePins = [.. WorldMap.Current.AvailablePins.Where(static pin => pin.CanEnterAnyAuction())];
            return Array.FindAll(auctions, auction => Array.Exists(enterablePins, pin => pin.HasAuction(auction.id)));
        }
    }

    [GoalType(TaskType.HAUL_X_ITEMS_RARITY)]
    public sealed class HaulXItemsRarity : WinItemsTaskBase
    {
        public override string GetTaskDescription() => GetRarityDescription(ParseSubject<TaskRarityType>());

        protected override SettingsAuctionData? FindMostLikelyAuction(int playerLevel, SettingsAuctionData[] auctions) =>
            ProbabilityCalculator
                .GetMostLikelyAuctionItemsRarity(playerLevel, auctions, GetRarityByType(ParseSubject<TaskRarityType>()))
                .FirstOrDefault()?.data;
    }

    [GoalType(TaskType.HAUL_X_ITEMS_CATEGORY)]
    public sealed class HaulXItemsCategory : WinItemsTaskBase
    {
        public override string GetTaskDescription() => GetCategoryDescription(taskSaveData.extra);

        protected override SettingsAuctionData? FindMostLikelyAuction(int playerLevel, SettingsAuctionData[] auctions) =>
            ProbabilityCalculator.GetMostLikelyAuctionItemsCategory(playerLevel, auctions, taskSaveData.extra).FirstOrDefault()?.data;
    }

    [GoalType(TaskType.HAUL_X_ITEMS_STATE)]
    public sealed class HaulXItemsState : WinItemsTaskBase
    {
        public override string GetTaskDescription() => GetItemStateDescription(ParseItemState(taskSaveData.extra));

        protected override SettingsAuctionData? FindMostLikelyAuction(int playerLevel, SettingsAuctionData[] auctions)
        {
            var state = ParseItemState(taskSaveData.extra).State;
            // if items in this state are equally likely in several auctions, prefers the auction with the highest suggested price
            return auctions
                .OrderByDescending(auction => auction.itemState.GetStateProbability(state))
                .ThenByDescending(auction => auction.GetSuggestPrice(playerLevel))
                .FirstOrDefault();
        }
    }
}

namespace Vantor.DailyTasks
{
    [GoalType(DailyTaskType.PLAY_AUCTION_X)]
    public sealed class PlayAuctionXDailyTask : DailyTaskBase
    {
        public override void GoTo() => HelperCore.GoToAnyPlayablePin();
    }

    [GoalType(DailyTaskType.PLAY_AUCTION_WIN_X_UNITS)]
    public class PlayAuctionWinXUnitsDailyTask : DailyTaskBase
    {
        public override void GoTo() => HelperCore.GoToMap();
    }

    [GoalType(DailyTaskType.PLAY_AUCTION_WIN_X_ITEMS)]
    public sealed class PlayAuctionWinXItemsDailyTask : PlayAuctionWinXUnitsDailyTask;
}

namespace Vantor.BigTasks
{
    [GoalType(BigTaskType.OWN_N_CATALOG_ITEMS)]
    public sealed class OwnCatalogItems : BigTaskBase
    {
        public override string GetTaskDescription() => FormatText("big_tasks_04", GoalText);

        public override void GoTo() => HelperCore.GoToMap();
    }
}
