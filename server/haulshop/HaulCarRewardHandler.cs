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
                var start = shop.timedCarBucketEndTime > now ? shop.timedCarBucketEndTime.Value : now;
                shop.timedCarBucketEndTime = start.AddMinutes(shop.settingsHaul!.timedCarBucketDurationInMinutes);
                break;
            default:
                if (shop.GetCar(reward.rewardSubType ?? "") is not { hasPurchased: false } car)
                    break;
                car.slots = car.settingsCarData!.initialSlots;
                car.aquisitionDate = now;
                // selects the new car if it is larger than the current one
                if (shop.GetCarSelected()?.slots < car.slots)
                    shop.defaultHaulCar = car.haulShopCarConfigId;
                break;
        }
    }
}
