namespace Vantor.Server;

/// <summary>Gives a car that carries won items home, or a trailer that makes room for more items.</summary>
public sealed class HaulCarRewardHandler : RewardHandler
{
    public override bool CanHandle(RewardValueDataWithString reward) => reward.rewardType == EnumType.HAUL_CAR;

    public override void GiveReward(Player player, RewardValueDataWithString reward, Settings settings, DateTime now)
    {
        var shop = player.GetHaulShop(settings, now);
        switch (reward.rewardSubType)
        {
            case nameof(CurrencyType.CAR_BUCKET):
                shop.boughtCarBucket = true;
                break;
            case nameof(CurrencyType.TIMED_CAR_BUCKET):
                ExtendTimedTrailer(shop, now);
                break;
            default:
                GiveCar(shop, carId: reward.rewardSubType ?? "", now);
                break;
        }
    }

    /// <summary>Gives a trailer for a limited time. If the player already has one, its time becomes longer.</summary>
    static void ExtendTimedTrailer(PlayerHaulShopData shop, DateTime now)
    {
        var currentEnd = shop.timedCarBucketEndTime;
        var start = currentEnd > now ? currentEnd.Value : now;
        shop.timedCarBucketEndTime = start.AddMinutes(shop.settingsHaul!.timedCarBucketDurationInMinutes);
    }

    /// <summary>Gives a car, and selects it if it is larger than the current one. Does nothing if the player already owns the car.</summary>
    static void GiveCar(PlayerHaulShopData shop, string carId, DateTime now)
    {
        var car = shop.GetCar(carId);
        if (car is null || car.hasPurchased)
            return;

        car.slots = car.settingsCarData!.initialSlots;
        car.aquisitionDate = now;
        if (car.slots > shop.GetCarSelected()?.slots)
            shop.defaultHaulCar = car.haulShopCarConfigId;
    }
}
