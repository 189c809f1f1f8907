namespace Tests.Game.Managers;

public sealed class ManagerNewsTests : WorldTest
{
    static readonly DateTime tomorrow = new(2030, 5, 2, 0, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void Changed_manager_data_is_announced_unless_an_assembly_hall_was_added()
    {
        FeatureLoader.AddAllFeatures(World);
        var announcedManagers = new List<BaseManagerSaveData>();
        EventManager.Instance.AddListener<OnManagerBuffUpdated>(news => announcedManagers.Add(news.baseManagerSaveData));

        // CheckChanges compares the stored managers with new data, and announces and stores the differences; there are none yet
        var storedManagers = CreateManagers(pawnshopHireCount: 1, hallIds: ["hall"]);
        storedManagers.CheckChanges(CreateManagers(pawnshopHireCount: 1, hallIds: ["hall"]));
        Assert.Empty(announcedManagers);

        // the player has hired the manager of the pawnshop again; only this change must be announced and stored
        storedManagers.CheckChanges(CreateManagers(pawnshopHireCount: 2, hallIds: ["hall"]));
        var changedManager = Assert.Single(announcedManagers);
        Assert.Equal("shop", changedManager.id);
        Assert.Equal(2, changedManager.hasBoughtCounter);
        Assert.Equal(2, storedManagers.pawnshopManager.hasBoughtCounter);

        // if the number of halls has changed, it must skip their managers; so it must not announce that one of them stays longer
        var managersWithNewHall = CreateManagers(pawnshopHireCount: 2, hallIds: ["hall", "new hall"]);
        managersWithNewHall.assembleManager[0].expirationDate = tomorrow.AddDays(1);
        storedManagers.CheckChanges(managersWithNewHall);
        Assert.Single(announcedManagers);

        // the manager of the new hall must not be stored either
        Assert.False(storedManagers.GetAssembleSave("new hall").IsActive);
        Assert.Null(storedManagers.GetManagerData("new hall"));
    }

    /// <summary>Creates the data of managers who stay until tomorrow: one for the pawnshop, and one for each assembly hall.</summary>
    static PlayerBuffs CreateManagers(int pawnshopHireCount, string[] hallIds) => new()
    {
        pawnshopManager = new() { id = "shop", hasBoughtCounter = pawnshopHireCount, expirationDate = tomorrow },
        assembleManager = [.. hallIds.Select(static hallId => new BaseManagerSaveData { id = hallId, expirationDate = tomorrow })],
    };
}
