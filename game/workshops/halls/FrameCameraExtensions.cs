namespace Vantor;

/// <summary>Aims a camera at the frame of a vehicle.</summary>
public static class FrameCameraExtensions
{
    extension(HelperCore)
    {
        /// <summary>Adjusts the camera as for any other item, but ignores the parts around the vehicle's body.</summary>
        public static void AdjustCameraFrameTarget(AssembledItemView frame, VirtualCamera camera, float favorMedianPercentage)
        {
            var body = frame.mainCollider?.Object.Get<ModelView>()
                ?? frame.Object.GetAllInBranch<ModelView>().First(static part => part.Object.Name.Contains("chassi", StringComparison.OrdinalIgnoreCase));
            HelperCore.AdjustCameraItemTarget(frame, camera, favorMedianPercentage, body.Bounds, frame.Object.Rotation);
        }
    }
}
