namespace Tests.Game.Managers;

public sealed class ManagerNewsTests : WorldTest
{
    static readonly DateTime tomorrow = new(2030, 5, 2, 0, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void Changed_manager_data_is_announced_unless_an_assembly_hall_was_added()
    {
        FeatureLoader.AddAllFeatures(World);
        var announced = new List<BaseManagerSaveData>();
        EventManager.Instance.AddListener<OnManagerBuffUpdated>(news => announced.Add(news.baseManagerSaveData));

        // equal data must not be announced
        var ownBuffs = CreateBuffs(purchaseCount: 1, "hall");
        ownBuffs.CheckChanges(CreateBuffs(purchaseCount: 1, "hall"));
        Assert.Empty(announced);

        // the player has hired the manager of the pawnshop again
        ownBuffs.CheckChanges(CreateBuffs(purchaseCount: 2, "hall"));
        Assert.Equal("shop", Assert.Single(announced).id);
        Assert.Equal(2, announced[0].hasBoughtCounter);
        Assert.Equal(2, ownBuffs.pawnshopManager.hasBoughtCounter);

        // if there is a new hall, not even the change of the old hall's manager may be announced
        var buffsWithNewHall = CreateBuffs(purchaseCount: 2, "hall", "yard");
        buffsWithNewHall.assembleManager[0].expirationDate = tomorrow.AddDays(1);
        ownBuffs.CheckChanges(buffsWithNewHall);
        Assert.Single(announced);
        Assert.False(ownBuffs.GetAssembleSave("yard").IsActive);
        Assert.Null(ownBuffs.GetManagerData("yard"));
    }

    static PlayerBuffs CreateBuffs(int purchaseCount, params string[] hallIds) => new()
    {
        pawnshopManager = new() { id = "shop", hasBoughtCounter = purchaseCount, expirationDate = tomorrow },
        assembleManager = [.. hallIds.Select(static hall => new BaseManagerSaveData { id = hall, expirationDate = tomorrow })],
    };
}
