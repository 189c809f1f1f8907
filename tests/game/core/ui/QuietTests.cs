using Engine;
using Tests.Engine.Ui;
using Vantor;
using Vantor.UI;

namespace Tests.Game.Core.Ui;

public sealed class QuietTests : UiTest
{
    [Fact]
    public void Nothing_is_allocated_while_nothing_happens()
    {
        new InputFeature().AddTo(World);
        World.Window = Device;
        var town = Town.Build().Object;
        town.Add<InputPhysicsController>();
        town.Add<DynamicResolution>();
        TopHud.Build(Screen);
        Step(400);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var step = 0; step < 100; step++)
        {
            World.Step();
            World.EndFrame();
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
