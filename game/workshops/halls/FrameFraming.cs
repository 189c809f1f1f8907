namespace Vantor;

/// <summary>How a camera frames a frame.</summary>
public static class FrameFraming
{
    extension(HelperCore)
    {
        /// <summary>As an item, but the parts around its body don't count.</summary>
        public static void AdjustCameraFrameTarget(AssembledItemView frame, VirtualCamera camera, float favorMedianPercentage)
        {
            var body = frame.mainCollider?.Object.Get<ModelView>()
                ?? frame.Object.GetAllInBranch<ModelView>().First(static part => part.Object.Name.Contains("chassi", StringComparison.OrdinalIgnoreCase));
            HelperCore.AdjustCameraItemTarget(frame, camera, favorMedianPercentage, body.Bounds, frame.Object.Rotation);
        }
    }
}
