using Tests.Game.City;

namespace Tests.Game.Workshops;

/// <summary>Taps and drags at random in each workshop. No item or price may count twice.</summary>
public sealed class RandomWorkshopTapsTests : WorkshopJourneyTest
{
    const int ActionCount = 90;

    readonly Random random = new(Seed: 5);

    T PickRandom<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    /// <summary>Returns true by chance, on average once in a number of calls.</summary>
    bool HappensOnceIn(int calls) => random.Next(calls) == 0;

    [Fact]
    public void Random_actions_in_workshops_never_duplicate_items_or_lock_the_game()
    {
        StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        BuildingType[] workshops = [BuildingType.CLEANING, BuildingType.REPAIRSHOP, BuildingType.COLLEGE, BuildingType.DISMANTLE, BuildingType.ASSEMBLE];
        foreach (var workshop in workshops)
        {
            PerformRandomActionsIn(workshop);
            RunSeconds(10); // until all animations have ended
            ReturnToCity(extraSteps: 150);
        }

        // the game must have the same money, materials and items as the server, and each item only once
        var serverPlayer = ServerPlayer;
        Assert.Equal(serverPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(serverPlayer.playerWallet.Gems, Player.playerWallet.Gems);
        Assert.Equal(serverPlayer.playerWallet.GetAllMaterialsAmount(), Player.playerWallet.GetAllMaterialsAmount());
        var itemIds = serverPlayer.playerInventory.itemsData.Select(static item => item.playerItemId).Order().ToArray();
        Assert.Equal(itemIds.Distinct(), itemIds);
        Assert.Equal(itemIds, StoredItems.Select(static item => item.playerItemId).Order());
    }

    void PerformRandomActionsIn(BuildingType workshop)
    {
        for (var actions = 0; actions < ActionCount; actions++)
        {
            // the last action may have led back to the city
            if (IsCityIdle)
            {
                EnterBuilding(workshop);
                RunUntil(static () => !IsCityIdle);
                RunSeconds(1.5f);
            }

            PerformRandomAction();
            RunSteps(PickRandom([1, 10, 30, 90]));
        }
    }

    /// <summary>Usually presses a visible button. Sometimes goes back, drags an item, or taps anywhere instead.</summary>
    void PerformRandomAction()
    {
        var screenSize = World.Ui.ScreenSizeInPixels;
        var randomPosition = new Vector2(random.NextSingle(), random.NextSingle()) * screenSize;
        if (HappensOnceIn(14))
        {
            GoBack();
            return;
        }

        if (HappensOnceIn(4) && World.Scenes.FindAll<ItemCell>() is { Count: > 0 } itemCells)
        {
            // up to half the screen in any direction
            var dragOffset = randomPosition - screenSize / 2;
            Drag(PickRandom(itemCells), dragOffset);
            return;
        }

        if (HappensOnceIn(4))
        {
            World.Tap(new(randomPosition, 0));
            return;
        }

        var visibleButtons = World.Scenes.FindAll<Button>().FindAll(button => IsOnScreen(button.Rect.WorldBounds.Centre));
        if (visibleButtons.Count > 0)
            World.Tap(new(PickRandom(visibleButtons).Rect.WorldBounds.Centre, 0));

        bool IsOnScreen(Vector2 position) => position.X > 0 && position.Y > 0 && position.X < screenSize.X && position.Y < screenSize.Y;
    }
}
