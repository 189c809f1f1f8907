namespace Vantor;

/// <summary>The full shop without a server, to measure it: a find on each place, and a buyer before each.</summary>
public sealed class SampleShop : Component
{
    public const string Scene = "full pawnshop";

    const int Level = 5;

    static readonly string[] finds = ["pocket_watch", "snare_drum", "tin_robot", "golden_mirror", "concert_violin", "royal_crown"];

    readonly Listeners listeners = new();
    PlayerPawnshopSaveDate shop = new();

    public static void Register(World world) => world.Scenes.Register(Scene, static _ =>
    {
        SampleCity.UseWithoutPlayer();
        var building = Containers.Get<RuntimePlayerCityScriptable>().Data.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
        (building.cityBuildingStatus, building.level) = (BuildingStatus.NORMAL, Level);
        Containers.Get<DatabaseBuildingsScriptable>().AdjustBuildingReference(building);
        new SceneObject("server").Add<SampleShop>(sample => sample.shop = Fill(building));
    });

    static PlayerPawnshopSaveDate Fill(BuildingSaveData building)
    {
        var (items, rules, now) = (Containers.Get<DatabaseItemsScriptable>(), Containers.Get<SettingsPawnshopScriptable>().Data, GameTimeController.GetServerCurrentTime());
        return new()
        {
            playerBuildingId = building.playerBuildingId,
            boughtSlots = finds.Length - 2,
            pawnshopSlots = [.. finds.Select((find, index) =>
            {
                var item = items.CreateRuntimeItem($"laid-{index}", find, now, ItemState.NORMAL);
                var kind = rules.offerTaxRate[(index * 2 + 1) % rules.offerTaxRate.Length];
                return new PawnShopSlotData
                {
                    slotNumber = index + 1,
                    item = item,
                    offer = new()
                    {
                        offerId = $"offer-{index}",
                        value = kind.GetValue(item.price),
                        priceDiff = kind.rate,
                        character = index * 3,
                        endTime = now + rules.GetOfferTime(item, 1),
                    },
                };
            })],
        };
    }

    protected override void OnCreated() => listeners.Add<TriggerWebRequest>(Answer);

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => World.Scenes.Load(Rooms.SceneOf(BuildingType.PAWNSHOP), additive: true);

    void Answer(TriggerWebRequest request)
    {
        if (request.endpoint != EndpointType.GetPawnshopInfo)
            return;
        var json = GameJson.Write(new GetPawnshopResponse { playerPawnshop = shop });
        request.prepare?.Invoke(json);
        request.asyncReturn?.Invoke(new(json, true, 200, ""));
    }
}
