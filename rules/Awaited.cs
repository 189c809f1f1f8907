// Types whose own files are on their way. Whoever brings one takes it out here; the last one removes this file.

namespace Vantor
{
    public class BaseData
    {
        public string id = "";
    }

    public enum EnumType
    {
        NONE = -1, STATUS = 0, CURRENCY = 1, MATERIAL = 2, CARS = 3, OTHER = 4, ITEM = 5, AD_WATCH = 6, MYSTERY_BOX = 7, REAL_MONEY = 8,
        FREE = 9, HAUL_CAR = 10, AUCTION = 11, BUFF = 12, PIGGY = 13, SEASONPOINTS = 14, SKIN = 15, MAP_GAMEPLAY = 16, INTERSTITIAL = 17,
        BUILDING_MAJOR_LEVEL = 18,
    }

    public enum CurrencyType
    {
        NONE = 0, FREE = 1, SC = 2, HC = 3, ENERGY = 4, EXPERIENCE = 5, NET_WORTH = 6, BUS_TICKET = 7, SOCIAL_COIN = 8, AD_WATCH = 10,
        REAL_MONEY = 11, TOOL = 20, GLASS = 21, GEAR = 22, BRICK = 23, SLAB = 24, CEMENT = 25, CAR_BUCKET = 30, TIMED_CAR_BUCKET = 31,
        CAR_CAPACITY = 33, RANDOM_MATERIAL = 50, ITEM = 60, MYSTERY_BOX = 61, STATUE = 62, PIGGY = 63, PAWNSHOP_MANAGER = 64,
        ASSEMBLE_GOLDEN_SKIN_OFFER = 65, SEASONPOINTS = 66, SKIN = 67, INTERSTITIAL = 68, POWER_UP_KICK = 70, POWER_UP_CALCULATOR = 71,
        POWER_UP_WALLET = 72, DAILY_TASK_POINTS = 73,
    }

    public enum RequirementsType { NONE = 0, EXPERIENCE = 1, NET_WORTH = 2, LEVEL = 3, SC = 4, HC = 5, ENERGY = 6, DATE = 7 }
    public enum Rarity { NONE = -1, COMMON = 0, UNCOMMON = 1, RARE = 2, EPIC = 3, LEGENDARY = 4 }
    public enum AppraisalStatus { NONE = -1, UNAPPRAISED = 0, REPLICA = 1, AUTHENTIC = 2, SPECIAL_EDITION = 3, UNAPPRAISABLE = 4 }
    public enum ItemState { NORMAL = 0, BROKEN = 1, DIRTY = 2 }
    public enum SlotType { NONE = -1, NORMAL = 0, RENTAL = 1 }
    public enum ItemFilter { CATEGORY = 0 }
    public enum BuildingType { NONE = 0 }
    public enum BuildingStatus { NONE = 0, BROKEN = 1, BUILDING = 2, NORMAL = 3, MAINTENANCE = 4 }

    public class CostData
    {
        public EnumType currencyType;
        public CurrencyType currencySubType;
        public int price;
        public string gameProductId = "";
    }

    public class CostDataWithString
    {
        public EnumType currencyType;
        public string currencySubType = "";
        public int price;
        public string gameProductId = "";
    }

    public class RewardValueData
    {
        public EnumType rewardType;
        public CurrencyType rewardSubType;
        public int value;
    }

    public class RewardValueDataWithString
    {
        public EnumType rewardType;
        public string rewardSubType = "";
        public int value;
    }

    public class RequirementData
    {
        public EnumType requirementType;
        public RequirementsType requirementSubType;
        public string value = "";
    }

    public class RewardMaterialData
    {
        public int amount;
        public CurrencyType materialType;
    }

    public class LocalizationEntry
    {
        public string language = "";
    }

    public record struct GridCell(int x, int y);
}

namespace Vantor.RuntimeData
{
    public class RuntimeItemData
    {
        public string playerItemId = "";
        public string itemConfigId = "";
        public ItemState state;
    }

    public class PlayerInventoryData;
    public class PlayerWalletData;
    public class PlayerStatusData;
    public class PlayerInfoData;
    public class BuildingSaveData;
    public class StatueBuildingSaveData;
    public class SquareStatueSaveData;
    public class AuctionUnitsData : GameResponseBase;
}

namespace Vantor.SettingsData
{
    public class SettingsAuctionData : BaseData;
    public class SettingsItemScriptable;
    public class SettingsStatueBuildingScriptable;
}
