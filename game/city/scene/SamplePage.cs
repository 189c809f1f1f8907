using System.Collections;
using Engine;
using Vantor.App;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>Opens one page over the sample city, to look at it on its own: <c>./play --page NAME</c>.</summary>
public sealed class SamplePage : Component
{
    Action open = null!;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    /// <param name="prepare">Changes the player before his city is built.</param>
    /// <param name="open">Runs as soon as the city stands.</param>
    public static void Register(World world, string page, Action<PlayerData> prepare, Action<PlayerData> open) => world.Scenes.Register(page, _ =>
    {
        SampleCity.UseWithoutPlayer();
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        prepare(player);
        CityScene.Build();
        new SceneObject("sample page").Add<SamplePage>(sample => sample.open = () => open(player));
    });

    /// <summary>A page about a building of some type.</summary>
    /// <param name="prepare">Gives the building the state that the page needs.</param>
    public static void Register(World world, string page, BuildingType type, Action<BuildingSaveData> prepare)
    {
        Register(world, page, player => prepare(Record(player)), player =>
        {
            City.SetSelectedBuilding(City.GetBuildingViewByPlayerBuildingId(Record(player).playerBuildingId), true);
            Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(Record(player));
            CityPages.Open(page);
        });

        BuildingSaveData Record(PlayerData player) => player.playerCity.GetBuildingSaveData(type) ?? throw new InvalidOperationException($"The city has no {type}");
    }

    protected override void OnStarted() => StartRoutine(OpenWhenLoaded());

    IEnumerator OpenWhenLoaded()
    {
        yield return new WaitUntil(static () => City.isCityLoaded);
        open();
    }
}
