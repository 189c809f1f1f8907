using System.Collections;
using Engine;
using Vantor.App;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>Opens one page over the sample city, to look at it on its own: <c>./play --page NAME</c>.</summary>
public sealed class SamplePage : Component
{
    Action open = null!;

    /// <param name="prepare">Gives the building that the page is about the state that it needs.</param>
    public static void Register(World world, string page, BuildingType type, Action<BuildingSaveData> prepare) => world.Scenes.Register(page, _ =>
    {
        SampleCity.UseWithoutPlayer();
        var record = Containers.Get<RuntimePlayerDataScriptable>().Data.playerCity.GetBuildingSaveData(type);
        if (record is not null)
            prepare(record);
        CityScene.Build();
        new SceneObject("sample page").Add<SamplePage>(sample => sample.open = () =>
        {
            var city = Containers.Get<RuntimeCityReferencesScriptable>().Data;
            if (record is not null && city.GetBuildingViewByPlayerBuildingId(record.playerBuildingId) is { } view)
            {
                city.SetSelectedBuilding(view, true);
                Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(record);
            }
            CityPages.Open(page);
        });
    });

    protected override void OnStarted() => StartRoutine(OpenWhenLoaded());

    IEnumerator OpenWhenLoaded()
    {
        var city = Containers.Get<RuntimeCityReferencesScriptable>();
        yield return new WaitUntil(() => city.Data.isCityLoaded);
        open();
    }
}
