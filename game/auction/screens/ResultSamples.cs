namespace Vantor.UI;

/// <summary>What a player sees once the finds are counted, without a server: <c>./play --page results</c>.</summary>
sealed class ResultSamples : Component
{
    const int Player = 4, FindsOfUnit = 8;

    static readonly string[] people = ["EDGAR", "BOB", "ZEZUDI", "DAREZEDIV"];

    Func<ResultSamples, Task> show = null!;

    static RuntimeGameplayData Gameplay => Containers.Get<RuntimeGameplayScriptable>().Data;

    public static void Register(World world)
    {
        Add("results", static sample => sample.ShowResults((Player, 0.55f), (1, 1.2f), (0, 0.8f)));
        Add("results_lost", static sample => sample.ShowResults((Player, 1.4f), (1, 0.7f), (3, 1.3f)));
        Add("unit_won", static sample => sample.ShowUnit(Player, 0.6f));
        Add("unit_lost", static sample => sample.ShowUnit(Player, 1.3f));
        Add("unit_missed", static sample => sample.ShowUnit(1, 0.8f));
        Add("result_cells", static async sample =>
        {
            await sample.Prepare((Player, 0.6f));
            ShowCells(Canvas.Create("cells").Object);
        });
        Add("thoughts", static _ => Think(Canvas.Create("thoughts").Object));
        Add("new_find", static _ => Present(null));
        Add("new_find_box", static sample => Present(new ItemSpawner().SpawnBox(new(BoxType.ART_MUSIC_ENTERTAINMENT), sample.Object)));

        void Add(string name, Func<ResultSamples, Task> show) => world.Scenes.Register(name, _ => Build(show));
    }

    static void Build(Func<ResultSamples, Task> show)
    {
        SampleCity.UseWithoutPlayer();
        Containers.Get<RuntimePlayerDataScriptable>().Data.playerStatus.level = 12;
        AuctionPlaces.Build(AuctionPlaces.Garage);
        new SceneObject("pages").Add<ScenePages>(static pages => pages.sceneName = AuctionPages.Scene);
        new SceneObject("sample").Add<ResultSamples>(sample => sample.show = show);
    }

    protected override void OnStarted() => show(this).Forget();

    /// <param name="units">Who bought each one, and at which share of its worth.</param>
    async Task Prepare(params (int Buyer, float Price)[] units)
    {
        var gameplay = Gameplay;
        gameplay.selectedAuction = Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById("coast_5")!;
        gameplay.botNames = [.. people];
        gameplay.characterData = await Task.WhenAll(people.Select(static name =>
            HelperCharacter.GetCharacterData(Enum.Parse<CharacterType>(name), CharacterMood.BALANCED, CharacterSize.HALF, ExpressionType.NEUTRAL, ExpressionType.HAPPY, ExpressionType.ANGRY)));
        gameplay.bidderBots = [.. people.Select(_ => Object.Add<BidderBot>())];
        gameplay.bidderPlayer = Object.Add<BidderPlayer>();
        gameplay.auctionUnitModels = [.. units.Select((sold, index) =>
        {
            var unit = new ClassicAuctionUnitModel(Draw(FindsOfUnit, index * 31 + 5), new(Task.FromResult<List<ItemView>>([])), index);
            var bidder = gameplay.GetBidder(sold.Buyer);
            bidder.Initialize(sold.Buyer, unit);
            unit.SetNextBidValue((int)(unit.GetOwnedValue() * sold.Price));
            unit.MakeBidWithoutEvent(bidder, sold.Buyer == Player);
            return (GameplayUnitModel)unit;
        })];
    }

    async Task ShowResults(params (int Buyer, float Price)[] units)
    {
        await Prepare(units);
        Send(new TriggerChangePage(AuctionPages.Results));
    }

    async Task ShowUnit(int buyer, float price)
    {
        await Prepare((buyer, price));
        var view = AuctionCollectView.Build(Canvas.Create("auction").Object);
        view.SetUnit(Gameplay.auctionUnitModels[0]);
        await view.FillBotThumb();
        view.EndUnit();
    }

    /// <summary>What the player thinks of finds that he sees from afar.</summary>
    static Task Think(SceneObject canvas)
    {
        foreach (var (place, item) in Draw(8, 40).Index())
        {
            var card = InspectItemCard.Template.Take(canvas);
            card.SetItem(new SceneObject("find").Add<ItemView>(view => view.itemData = item));
            card.Rect.At(new(0.5f), card.Rect.SizeDelta, new(place % 2 * 320 - 160, 210 - place / 2 * 110));
        }
        return Task.CompletedTask;
    }

    static Task Present(ItemView? box)
    {
        Send(new TriggerItemsPresentation(Draw(3, 40), static () => { }, openByEvent: true, isPlayer: true, sort: box is null, box, null, false));
        return Task.CompletedTask;
    }

    /// <summary>Parts that no page has found a use for yet.</summary>
    static void ShowCells(SceneObject canvas)
    {
        canvas.Child("ground").Filling().Add<Shape>(static shape => shape.Style = Theme.Night);
        var (left, right) = (canvas.Column(null, Theme.Room, name: "bidders").Pinned(new(0, 0.5f), new(560, 640), new(50, 0)), canvas.Column(null, Theme.Space, name: "experience").Pinned(new(1, 0.5f), new(480, 640), new(-50, 0)));
        left.Get<ColumnGroup>()!.Stretches = false;
        AuctionResultsWinnerCell.Build(left).FillPlayerView(8200, 120, 8200).Forget();
        foreach (var (place, profit) in (ReadOnlySpan<(int, int)>)[(1, 3100), (2, 0), (3, -740)])
            AuctionResultsLoserCell.Build(left).FillBotView(place, profit, people[place], 8200).Forget();
        var unit = Gameplay.auctionUnitModels[0];
        var card = right.Card(Theme.QuietEdge, new(480, 440), name: "lines").Column(null, Theme.Gap, new Edges(Theme.Wide)).Filling();
        foreach (var line in Containers.Get<SettingsAuctionExperienceScriptable>().Data.CalculateExperience([unit.itemsData.Select(static item => item.Kind)], 40, unit.GetProfit(), 0, GameplayType.CLASSIC).details)
            AuctionExperienceDetailView.Build(card).Fill(line);
        var best = BestAttributesAuctionItemsCardView.Build(right);
        best.image.Picture = Icons.Portrait(unit.itemsData[0].itemConfigId);
        best.text.Content = "Vantor";
    }

    static List<RuntimeItemData> Draw(int count, int from)
    {
        var kinds = Containers.Get<DatabaseItemsScriptable>();
        return [.. Enumerable.Range(0, count).Select(find => kinds.CreateRuntimeItemById(kinds.items[(from + find * 17) % kinds.items.Count].Data.id))];
    }
}
