namespace Vantor;

/// <summary>Adds the world map to the game: its pages, its systems and the button in the city that opens it.</summary>
public sealed class WorldMapFeature : IFeature
{
    public void AddTo(World world)
    {
        // the map with the panels of its pins
        CitySystemRegistry.RegisterSystem<WorldMapSystem>(world);
        ScenePages.AddPage(world, new(MapPageNames.Map, MapControllerMenu.Build) { IsCreatedInAdvance = true, KeepsTopBar = true });
        ScenePages.AddPage(world, new(MapPageNames.AuctionInfo, GameplayInfoPopup.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world, new(MapPageNames.InventoryFull, PopupInventoryFullAuctionView.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(MapPageNames.InventoryFullBig5, PopupInventoryFullAuctionView.BuildBig5) { IsPopup = true });

        // auctions to which the player is invited, and special auctions
        CitySystemRegistry.RegisterSystem<CityAuctionInvitationSystem>(world);
        ScenePages.AddPage(world, new(MapPageNames.Invitation, CityAuctionInvitationView.Build)
        {
            QueueSettings = (QueuedPageKind.Unsolicited, Priority: 50),
        });
        ScenePages.AddPage(world, new(MapPageNames.SpecialAuction, SpecialAuctionPopup.Build) { IsPopup = true, IsCreatedInAdvance = true });

        // the buttons in the city that lead to auctions
        CityMainPage.AddButton(world, CityPageArea.RightEdge, positionInArea: 90, SpecialAuctionIconsSpawner.Build);
        CityMainPage.AddButton(world, CityPageArea.LowerRightCorner, positionInArea: 0, BuildMapButton, tutorial: TutorialStageType.Map);
    }

    /// <summary>Builds the button that opens the map. It is the largest button in the city.</summary>
    static void BuildMapButton(SceneObject corner)
    {
        var boxStyle = Theme.GetButtonStyle(ButtonStyle.Accent).Box with { CornerRadius = 24, EdgeHeight = 7 };
        var button = corner.AddBoxButton(boxStyle, static () => HelperCore.GoToMap(), "to the auctions", BuildMapButtonFace);
        button.AddClickSound();
        button.Object.SetSize(292, 88);
        button.Object.Add<MapButtonPulse>();
    }

    static void BuildMapButtonFace(SceneObject face)
    {
        var row = face.AddRow(spacing: Theme.SpacingXS, padding: new Insets(Theme.SpacingM, 0), name: "sign").AlignChildren(Anchor.Centre);
        row.FillParent();
        row.AddPicture(Icons.GetModelPicture("auction_hammer"), 62);
        row.AddText(new LocalizedText(TextTables.Common, "to_auctions"), Theme.CreateTextOnColour(25, Theme.OrangeEdge) with { Wraps = false });
    }

    /// <summary>
    /// Makes the map button pulse when no building in the city shows a badge any more, to suggest an auction. Does this only if the player has enough energy
    /// for one.
    /// </summary>
    sealed class MapButtonPulse : Component
    {
        readonly Listeners listeners = new();

        /// <summary>The energy that the cheapest auction on the main trail costs.</summary>
        static int LowestEntryCost => GameData.Get<DatabaseAuctionsScriptable>().auctions
            .Where(static auction => auction.IsOnMainTrail)
            .Min(static auction => auction.entrances[0].cost[0].price);

        protected override void OnCreated() => listeners.Add<OnCityBadgesCleared>(_ => PulseIfEnergySuffices());

        protected override void OnDestroyed() => listeners.RemoveAll();

        void PulseIfEnergySuffices()
        {
            if (GameData.Wallet.energy < LowestEntryCost)
                return;

            new TweenSequence(this)
                .Then(Object.TweenScale(new(1.09f), 0.16f))
                .Then(Object.TweenScale(Vector3.One, 0.3f, Ease.BackOut));
        }
    }
}
