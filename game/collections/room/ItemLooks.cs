namespace Vantor;

/// <summary>How a find looks that is missing, or has come.</summary>
static class ItemLooks
{
    extension(ItemView item)
    {
        /// <param name="onlyShadow">A grey shape instead of a black one.</param>
        public void SetHide(bool hideItem, bool onlyShadow)
        {
            if (hideItem)
                item.Wear(onlyShadow ? Look.Grey : Look.Hidden);
        }

        public void SetNormal() => item.Wear(Look.Normal);

        /// <param name="rendererOnly">It can still be touched.</param>
        public void SetVisibility(bool visible, bool rendererOnly)
        {
            foreach (var model in item.Object.GetAllInBranch<ModelView>(withInactive: true))
                model.IsVisible = visible;
            if (!rendererOnly && item.GetCollider() is { } collider)
                collider.Enabled = visible;
        }

        public BoxCollider? GetCollider() => item.Object.GetInBranch<BoxCollider>(withInactive: true);

        /// <summary>Mixes light in, 0 to 1.</summary>
        public void SetGlow(float share)
        {
            foreach (var model in item.Object.GetAllInBranch<ModelView>(withInactive: true))
                model.Highlight = share;
        }

        void Wear(Look look)
        {
            foreach (var model in item.Object.GetAllInBranch<ModelView>(withInactive: true))
                model.Look = look;
        }
    }
}
