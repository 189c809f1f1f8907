using Tests.Game.City;

namespace Tests.Game.Workshops;

/// <summary>Taps and drags at random in each workshop. No item or price may count twice.</summary>
public sealed class RandomWorkshopTapsTests : WorkshopJourneyTest
{
    const int ActionCount = 90;

    readonly Random random = new(Seed: 5);

    T PickRandom<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    [Fact]
    public void Random_actions_in_workshops_never_duplicate_items_or_lock_the_game()
    {
        StartInWorkshop<CleaningController>(BuildingType.CLEANING);
        BuildingType[] workshops = [BuildingType.CLEANING, BuildingType.REPAIRSHOP, BuildingType.COLLEGE, BuildingType.DISMANTLE, BuildingType.ASSEMBLE];
        foreach (var workshop in workshops)
        {
            for (var actions = 0; actions < ActionCount; actions++)
            {
                // the last action may have led back to the city
                if (IsCityIdle)
                {
                    HelperCity.GoDirectlyTo(workshop, moveCamera: true, enterBuildingDirectly: true);
                    RunUntil(static () => !IsCityIdle);
                    RunSeconds(1.5f);
                }

                PerformRandomAction();
                RunSteps(PickRandom([1, 10, 30, 90]));
            }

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

    /// <summary>Goes back, drags an item, taps anywhere, or presses a button. The last is the most frequent.</summary>
    void PerformRandomAction()
    {
        var screenSize = World.Ui.ScreenSizeInPixels;
        var anyPosition = new Vector2(random.NextSingle(), random.NextSingle()) * screenSize;
        if (random.Next(14) == 0)
        {
            GoBack();
            return;
        }

        if (random.Next(4) == 0 && World.Scenes.FindAll<ItemCell>() is { Count: > 0 } cells)
        {
            Drag(PickRandom(cells), anyPosition - screenSize / 2);
            return;
        }

        if (random.Next(4) == 0)
        {
            World.Tap(new(anyPosition, 0));
            return;
        }

        var visibleButtons = World.Scenes.FindAll<Button>().FindAll(button => IsOnScreen(button.Rect.WorldBounds.Centre));
        if (visibleButtons.Count > 0)
            World.Tap(new(PickRandom(visibleButtons).Rect.WorldBounds.Centre, 0));

        bool IsOnScreen(Vector2 position) => position.X > 0 && position.Y > 0 && position.X < screenSize.X && position.Y < screenSize.Y;
    }
}
