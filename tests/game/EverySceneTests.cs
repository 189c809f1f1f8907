using System.Reflection;

namespace Tests.Game;

/// <summary>Builds every scene and checks it for errors, such as fields that were never assigned.</summary>
public sealed class EverySceneTests : WorldTest
{
    public static IEnumerable<object[]> SceneNames()
    {
        using var world = new World(seed: 1);
        FeatureLoader.AddAllFeatures(world);
        return [.. world.Scenes.Names.Order(StringComparer.Ordinal).Select(static name => new object[] { name })];
    }

    [Theory]
    [MemberData(nameof(SceneNames))]
    public void Every_scene_loads_without_errors_or_unassigned_fields(string sceneName)
    {
        var faults = new List<string>();
        Log.MessageWritten += Note;
        try
        {
            FeatureLoader.AddAllFeatures(World);
            SampleCity.EnsurePlayerExists();
            SampleGallery.EnsureGalleryIsSelected();
            var load = World.Scenes.Load(sceneName);
            for (var steps = 0; !load.IsDone; steps++)
            {
                Assert.True(steps < 2000, "the scene doesn't finish loading");
                StepWorld();
            }

            World.Scenes.FindAll<ScenePages>().ForEach(static pages => pages.CreateAllPages());
            StepWorld(3);
            faults.AddRange(World.Scenes.FindAll<Component>().SelectMany(FindEmptyFields).Distinct());
            faults.AddRange(FindAdsWithoutRules());
            faults.AddRange(FindUntouchableButtons());
        }
        finally
        {
            Log.MessageWritten -= Note;
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));

        void Note(LogLevel level, string text, Exception? failure)
        {
            // collects errors, except for screens that report an error on purpose
            if (level > LogLevel.Warning && sceneName is not ("disconnected" or "disk-full" or "damaged" or "folder-in-use" or "in-use" or "no-access"))
                faults.Add(failure?.ToString() ?? text);
        }
    }

    /// <summary>Returns the ad buttons whose location has no entry in the ad settings. The server would refuse their ads.</summary>
    IEnumerable<string> FindAdsWithoutRules() =>
        from button in World.Scenes.FindAll<AdButton>(withInactive: true)
        where button.adLocation is not ("" or "FeatureName~AdBenefit")
            && GameData.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(button.adLocation) is null
        select $"{button.Object.Path}: the ad settings have no entry for {button.adLocation}";

    /// <summary>Returns the buttons without any graphic that reacts to touches. Taps on such buttons do nothing.</summary>
    IEnumerable<string> FindUntouchableButtons() =>
        from button in World.Scenes.FindAll<Button>(withInactive: true)
        where button.Object.GetAllInBranch<Graphic>(withInactive: true) is { Count: > 0 } shown && !shown.Exists(static graphic => graphic.CatchesTouches)
        select $"{button.Object.Path}: none of its graphics reacts to touches";

    static IEnumerable<string> FindEmptyFields(Component component)
    {
        var nullability = new NullabilityInfoContext();
        for (var type = component.GetType(); type != typeof(Component) && type is not null; type = type.BaseType)
            foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
                if (!field.FieldType.IsValueType && field.GetValue(component) is null && nullability.Create(field).WriteState == NullabilityState.NotNull)
                    yield return $"{component.Object.Path}: {type.Name}.{field.Name} is empty";
    }
}
