using System.Reflection;

namespace Tests.Game;

/// <summary>Builds every scene and checks it for errors, such as fields that were never assigned.</summary>
public sealed class EverySceneTests : WorldTest
{
    /// <summary>The scenes that report an error on purpose.</summary>
    static readonly string[] scenesWithErrors = ["disconnected", "disk-full", "damaged", "folder-in-use", "in-use", "no-access"];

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
        // errors in the log are faults too, except in scenes that report one on purpose
        var faults = new List<string>();
        Log.MessageWritten += RecordError;
        try
        {
            LoadSceneWithAllPages(sceneName);
            faults.AddRange(World.Scenes.FindAll<Component>().SelectMany(FindEmptyFields).Distinct());
            faults.AddRange(FindAdsWithoutSettings());
            faults.AddRange(FindUntouchableButtons());
        }
        finally
        {
            Log.MessageWritten -= RecordError;
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));

        void RecordError(LogLevel level, string text, Exception? failure)
        {
            var isExpected = scenesWithErrors.Contains(sceneName);
            if (level > LogLevel.Warning && !isExpected)
                faults.Add(failure?.ToString() ?? text);
        }
    }

    void LoadSceneWithAllPages(string sceneName)
    {
        FeatureLoader.AddAllFeatures(World);

        // some scenes show a city, others a gallery
        SampleCity.EnsurePlayerExists();
        SampleGallery.EnsureGalleryIsSelected();

        var loading = World.Scenes.Load(sceneName);
        for (var steps = 0; !loading.IsDone; steps++)
        {
            Assert.True(steps < 2000, "the scene doesn't finish loading");
            StepWorld();
        }

        World.Scenes.FindAll<ScenePages>().ForEach(static pages => pages.CreateAllPages());
        StepWorld(3);
    }

    /// <summary>Returns the ad buttons whose location has no entry in the ad settings. The server would refuse their ads.</summary>
    IEnumerable<string> FindAdsWithoutSettings() =>
        from button in World.Scenes.FindAll<AdButton>(withInactive: true)
        where button.adLocation is not ("" or "FeatureName~AdBenefit")
            && GameData.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(button.adLocation) is null
        select $"{button.Object.Path}: the ad settings have no entry for {button.adLocation}";

    /// <summary>Returns the buttons without any graphic that reacts to touches. Taps on such buttons do nothing.</summary>
    IEnumerable<string> FindUntouchableButtons() =>
        from button in World.Scenes.FindAll<Button>(withInactive: true)
        where button.Object.GetAllInBranch<Graphic>(withInactive: true) is { Count: > 0 } shown && !shown.Exists(static graphic => graphic.CatchesTouches)
        select $"{button.Object.Path}: none of its graphics reacts to touches";

    /// <summary>Returns the public fields that are null although their type doesn't allow it.</summary>
    static IEnumerable<string> FindEmptyFields(Component component)
    {
        var nullability = new NullabilityInfoContext();
        for (var type = component.GetType(); type != typeof(Component) && type is not null; type = type.BaseType)
            foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            {
                var isEmpty = !field.FieldType.IsValueType && field.GetValue(component) is null;
                if (isEmpty && nullability.Create(field).WriteState == NullabilityState.NotNull)
                    yield return $"{component.Object.Path}: {type.Name}.{field.Name} is empty";
            }
    }
}
