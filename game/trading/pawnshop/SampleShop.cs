namespace Vantor;

/// <summary>Opens the shop without a server, in one of its states, to look at it: <c>./play --page "pawnshop buyers"</c>.</summary>
public sealed class SampleShop : Component
{
    static readonly string[] finds = ["pocket_watch", "snare_drum", "tin_robot", "golden_mirror", "concert_violin", "royal_crown"];

    readonly Listeners listeners = new();
    PlayerPawnshopSaveDate shop = new();
    Action<PawnshopBuildingMenu> open = static _ => { };

    public static void Register(World world)
    {
        Add("pawnshop empty", 1, 0, 0);
        Add("pawnshop waiting", 3, 2, 0);
        Add("pawnshop buyers", 5, 6, 6);
        Add("pawnshop good offer", 5, 6, 6, static menu => menu.GetSlots()[2].OpenCheckOfferPopup());
        Add("pawnshop bad offer", 5, 6, 6, static menu => menu.GetSlots()[0].OpenCheckOfferPopup());
        Add("pawnshop take back", 3, 3, 1, static menu => menu.GetSlots()[0].onClickRemove.Invoke());
        Add("pawnshop question", 3, 2, 0, static menu => menu.ShowQuestion(isRepeated: false).Forget());
        Add("pawnshop question about a swap", 3, 2, 0, static menu => menu.ShowQuestion(isRepeated: true).Forget());

        // buyers stand before the first places
        void Add(string name, int level, int laid, int buyers, Action<PawnshopBuildingMenu>? open = null) => world.Scenes.Register(name, _ =>
        {
            SampleCity.UseWithoutPlayer();
            var building = Containers.Get<RuntimePlayerCityScriptable>().Data.GetBuildingSaveData(BuildingType.PAWNSHOP)!;
            (building.cityBuildingStatus, building.level) = (BuildingStatus.NORMAL, level);
            Containers.Get<DatabaseBuildingsScriptable>().AdjustBuildingReference(building);
            new SceneObject("server").Add<SampleShop>(sample =>
            {
                sample.shop = Fill(building, laid, buyers);
                sample.open = open ?? sample.open;
            });
        });
    }

    static PlayerPawnshopSaveDate Fill(BuildingSaveData building, int laid, int buyers)
    {
        var (items, rules, now) = (Containers.Get<DatabaseItemsScriptable>(), Containers.Get<SettingsPawnshopScriptable>().Data, GameTimeController.GetServerCurrentTime());
        var places = Math.Max(2, laid);
        return new()
        {
            playerBuildingId = building.playerBuildingId,
            boughtSlots = places - 2,
            pawnshopSlots = [.. Enumerable.Range(0, places).Select(index =>
            {
                if (index >= laid)
                    return new PawnShopSlotData { slotNumber = index + 1 };
                var item = items.CreateRuntimeItem($"laid-{index}", finds[index], now, ItemState.NORMAL);
                var kind = rules.offerTaxRate[(index * 2 + 1) % rules.offerTaxRate.Length];
                var hasBuyer = index < buyers;
                return new PawnShopSlotData
                {
                    slotNumber = index + 1,
                    item = item,
                    offer = new()
                    {
                        offerId = hasBuyer ? $"offer-{index}" : "",
                        value = kind.GetValue(item.price),
                        priceDiff = kind.rate,
                        character = index * 3,
                        endTime = now + (hasBuyer ? rules.GetOfferTime(item, 1) : rules.GetTimeByItemData(item, 1)),
                    },
                };
            })],
        };
    }

    protected override void OnCreated() => listeners.Add<TriggerWebRequest>(Answer);

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => Open().Forget();

    async Task Open()
    {
        World.Scenes.Load(Rooms.SceneOf(BuildingType.PAWNSHOP), additive: true);
        while (World.Scenes.Find<PawnshopBuildingMenu>() is not { } menu || menu.GetSlots().Count == 0)
            await Wait.NextFrame();
        await Wait.Seconds(0.5f);
        open(World.Scenes.Find<PawnshopBuildingMenu>()!);
    }

    void Answer(TriggerWebRequest request)
    {
        if (request.endpoint != EndpointType.GetPawnshopInfo)
            return;
        var json = GameJson.Write(new GetPawnshopResponse { playerPawnshop = shop });
        request.prepare?.Invoke(json);
        request.asyncReturn?.Invoke(new(json, true, 200, ""));
    }
}
